/*
 * Serves the routes that create, show, change, empty, branch and delete conversations. A request
 * for an existing chat first resolves account and conversation together, then checks ownership
 * where the change is the owner's alone, and answers with the chat as that account sees it.
 * Changes are made directly on the shared state, and the feed tells the people concerned.
 * Incognito chats that have gone silent are removed on the way, before a route here runs.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { MINUTE } from '../core/time';
import { forgetSentFiles } from '../files/sentFiles';
import { audienceOf, conversationOf, requireOwner, roleIn } from './access';
import { branchOf } from './branch';
import { deleteConversations } from './deleteConversations';
import { newConversation } from './newConversation';
import { personRecord } from './people';
import type { Conversation } from './state';

/** The client reports every two minutes that an incognito chat is still open. */
const INCOGNITO_SILENCE_MS = 5 * MINUTE;

export function conversationRoutes(service: Service) {
  const { state, feed } = service;
  const routes = new Hono<ApiEnv>();

  // Depends on the reader: anyone but the owner also gets `access`, with their role and the
  // owner's record. An untitled chat is sent with a null title, and the mere presence of
  // `incognitoAliveAt` makes it incognito.
  const record = (conversation: Conversation, account: Account) => {
    const role = roleIn(conversation, account.id);
    return {
      id: conversation.id,
      kind: conversation.kind,
      title: conversation.title || null,
      created_at: conversation.createdAt,
      updated_at: conversation.lastAt,
      last_activity_time: conversation.lastAt,
      is_pinned: conversation.pinned,
      project_id: conversation.projectId,
      incognito: conversation.incognitoAliveAt !== undefined,
      chat_model: conversation.model,
      reasoning_effort: conversation.effort,
      app_id: conversation.appId ?? null,
      context_kind: conversation.context?.kind ?? null,
      context_resource_id: conversation.context?.resourceId ?? null,
      ...(conversation.bot && { bot: conversation.bot }),
      ...(conversation.bots && { bots: conversation.bots }),
      ...(role !== 'owner' && { access: { role, owner: personRecord(state, conversation.ownerId) } }),
    };
  };

  // Stores the new chat before reporting the change, so whoever reacts to `changed` finds it in
  // the state.
  const add = (given: Pick<Conversation, 'ownerId'> & Partial<Conversation>) => {
    const conversation = newConversation(given);
    state.chats.conversations.push(conversation);
    service.changed();
    return conversation;
  };

  // Reads the audience and project at the moment of the call, so call it after the change.
  const listChanged = (conversation: Conversation) =>
    feed.send(audienceOf(conversation), {
      type: 'threads_changed',
      projects: conversation.projectId !== null,
    });

  // No id means "no project" and gives null, which is also how a chat leaves its project. A
  // project of somebody else gets the same 404 as an unknown one.
  const ownProject = (account: Account, id: unknown) => {
    if (!id) return null;
    const project = state.projects.projects.find((one) => one.id === id && one.accountId === account.id);
    return project?.id ?? refuse(404, 'Project not found');
  };

  // Registered ahead of the routes because Hono runs matching handlers in order of registration.
  // There is no timer here: a silent chat goes when the next matching request arrives, and that
  // request then no longer finds it.
  routes.use('/conversations/*', async (_c, next) => {
    // With five minutes allowed and a report every two, one lost report does no harm. A chat last
    // heard of at 12:00 survives a request at 12:04 and is deleted by one at 12:06.
    const silentSince = Date.now() - INCOGNITO_SILENCE_MS;
    // A chat that isn't incognito falls back to the current time, which is never below the limit.
    const silent = state.chats.conversations.filter(
      (one) => (one.incognitoAliveAt ?? Date.now()) < silentSince,
    );
    // The check for an empty list matters: `deleteConversations` would send its event even with
    // nothing to delete.
    if (silent.length) deleteConversations(service, silent);
    await next();
  });

  // Must stay before `/conversations/:id`, which would otherwise take "main" for an id. The first
  // request creates the chat, later ones find it by owner and kind.
  routes.get('/conversations/main', (c) => {
    const account = signedIn(c);
    const own = state.chats.conversations.find((one) => one.ownerId === account.id && one.kind === 'ai');
    return c.json(record(own ?? add({ ownerId: account.id, kind: 'ai' }), account));
  });

  routes.post('/conversations', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const conversation = add({
      ownerId: account.id,
      title: textOf(body.title),
      projectId: ownProject(account, body.project_id),
      ...(body.incognito === true && { incognitoAliveAt: Date.now() }),
    });
    return c.json(record(conversation, account));
  });

  routes.post('/conversations/context', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const kind = textOf(body.kind) || refuse(400, 'A kind is missing');
    // An empty id becomes null, so that it equals the null stored for a context without a
    // resource.
    const resourceId = textOf(body.resource_id) || null;
    // One chat per owner, kind and resource: asking again returns the known chat, and the title
    // sent along is then ignored.
    const known = state.chats.conversations.find(
      (one) =>
        one.ownerId === account.id && one.context?.kind === kind && one.context.resourceId === resourceId,
    );
    const conversation =
      known ?? add({ ownerId: account.id, title: textOf(body.title), context: { kind, resourceId } });
    return c.json(record(conversation, account));
  });

  routes.get('/conversations/:id', (c) => {
    const { account, conversation } = conversationOf(state, c);
    return c.json(record(conversation, account));
  });

  routes.put('/conversations/:id', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    // Trimmed before the test, so a title of nothing but spaces is refused as well.
    const title = textOf((await readBody(c)).title).trim();
    if (!title) return refuse(400, 'A title is missing');
    conversation.title = title;
    conversation.titledByHand = true;
    feed.send(audienceOf(conversation), {
      type: 'conversation_title',
      conversation_id: conversation.id,
      title,
      manual: true,
    });
    return c.json(record(conversation, account));
  });

  routes.put('/conversations/:id/pin', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    // Anything except a literal `true` unpins.
    conversation.pinned = (await readBody(c)).is_pinned === true;
    listChanged(conversation);
    return c.json(record(conversation, account));
  });

  routes.put('/conversations/:id/project', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    conversation.projectId = ownProject(account, (await readBody(c)).project_id);
    // `projects` is fixed to true here. `listChanged` would derive it from the new value and say
    // false for a chat that has just left its project.
    feed.send([account.id], { type: 'threads_changed', projects: true });
    return c.json(record(conversation, account));
  });

  routes.put('/conversations/:id/selection', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    const body = await readBody(c);
    // An empty or missing choice is stored as null, the same value a new conversation starts with,
    // so both fields must be sent to keep both.
    conversation.model = textOf(body.model) || null;
    conversation.effort = textOf(body.reasoning_effort) || null;
    return c.json(record(conversation, account));
  });

  routes.delete('/conversations/:id', (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    // Lets a client discard an unused chat without losing a message that arrived meanwhile. The
    // query counts as set with any non-empty value, even "false".
    if (c.req.query('only_empty') && conversation.messages.length) {
      return refuse(409, 'Somebody has written in the chat');
    }
    deleteConversations(service, [conversation]);
    return c.json({ success: true });
  });

  routes.post('/conversations/:id/alive', (c) => {
    const { conversation } = conversationOf(state, c);
    // Only refreshes a chat that is already incognito. Setting the time on an ordinary one would
    // turn it incognito and expose it to the deletion above.
    if (conversation.incognitoAliveAt !== undefined) conversation.incognitoAliveAt = Date.now();
    return c.json({ success: true });
  });

  routes.post('/conversations/:id/clear', (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    // Checked before anything is emptied, so a refusal leaves the messages and sent files
    // untouched.
    if (service.replies.isRunning(conversation.id)) return refuse(409, 'A reply is running');
    conversation.messages = [];
    forgetSentFiles(service, conversation);
    feed.send(audienceOf(conversation), { type: 'conversation_message', conversation_id: conversation.id });
    return c.json({ success: true });
  });

  // Open to every role, since branching reads the source and leaves it unchanged; the copy belongs
  // to whoever asked.
  routes.post('/conversations/:id/branch', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    const { message_id, language } = await readBody(c);
    const wish = { messageId: textOf(message_id), language: textOf(language) };
    const copy = branchOf(state.chats, conversation, account, wish);
    state.chats.conversations.push(copy);
    // The copy starts without members, so this reaches just its new owner.
    listChanged(copy);
    return c.json(record(copy, account));
  });

  return routes;
}
