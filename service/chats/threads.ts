import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import type { ApiEnv } from '../core/http';
import type { Service } from '../core/service';
import { roomThreads } from '../rooms/roomThreads';
import { readableMessages, roleIn } from './access';
import { previewOf } from './messages';
import { personRecord } from './people';
import type { Conversation } from './state';

const MAX_THREADS = 3000;
/** Chats stored at the other site, shown only with the user's consent. */
const REMOTE_CHATS = 2;

export function threadRoutes(service: Service) {
  const { state } = service;
  const routes = new Hono<ApiEnv>();

  const threadOf = (conversation: Conversation, account: Account) => {
    const role = roleIn(conversation, account.id);
    const member = conversation.members.find((one) => one.accountId === account.id);
    return {
      id: conversation.id,
      kind: conversation.kind,
      title: conversation.title,
      pinned: (member ?? conversation).pinned,
      unread: (member ?? conversation).unread,
      first_unread: member ? null : conversation.firstUnread,
      last_at: conversation.lastAt,
      last_msg: previewOf(readableMessages(conversation, account.id)),
      is_streaming: service.replies.isRunning(conversation.id),
      project_id: member ? null : conversation.projectId,
      chat_model: conversation.model,
      reasoning_effort: conversation.effort,
      ...(conversation.members.length > 0 && {
        members: {
          count: conversation.members.length,
          preview: conversation.members.slice(0, 3).map((one) => personRecord(state, one.accountId)),
        },
      }),
      ...(role !== 'owner' && { share_role: role, owner: personRecord(state, conversation.ownerId) }),
      ...(conversation.official && { official: true }),
      ...(conversation.routine && { routine: conversation.routine }),
      ...(conversation.bot && { bot: conversation.bot }),
      ...(conversation.bots && { bots: conversation.bots }),
      ...(conversation.appId && { app_id: conversation.appId }),
      ...(conversation.context && {
        context_kind: conversation.context.kind,
        context_resource_id: conversation.context.resourceId,
      }),
    };
  };

  routes.get('/threads', (c) => {
    const account = signedIn(c);
    const limit = Math.min(MAX_THREADS, Math.max(1, Number(c.req.query('limit')) || 100));
    const threads = [
      ...state.chats.conversations
        .filter((one) => roleIn(one, account.id) && one.incognitoAliveAt === undefined)
        .filter((one) => one.messages.length > 0 || one.kind !== 'chat')
        .map((one) => threadOf(one, account)),
      ...roomThreads(state, account),
    ].sort((a, b) => b.last_at.localeCompare(a.last_at));
    const asksForRemote = state.connection.appSite && !account.crossSiteConsent;
    return c.json({
      threads: threads.slice(0, limit),
      limit,
      has_more: threads.length > limit,
      unread_total: threads.reduce((sum, one) => sum + one.unread, 0),
      ...(asksForRemote && { remote: { state: 'consent_required', count: REMOTE_CHATS } }),
    });
  });

  return routes;
}
