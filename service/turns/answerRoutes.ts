/*
 * Hands a user's answers to replies that are paused until they come. Each route finds the running
 * turn, checks that the account may answer, and passes the answer on through the turn. Questions
 * are looked up by conversation; confirmations and sign-in requests by their own id among all
 * running turns, where the account must own the conversation. A reply that has ended is no longer
 * in that list, so a late answer finds nothing to deliver to.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { roleIn, writableConversation } from '../chats/access';
import { keepLogin } from '../cloud-browser/savedState';
import { keepSite } from '../computers/cloud';
import { type ApiEnv, isRecord, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';

export function answerRoutes({ state, replies, browsers }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/session/ask/answer', async (c) => {
    const body = await readBody(c);
    const conversation = writableConversation(state, signedIn(c), body.conversation_id);
    // Undefined when no reply is running in the conversation; the response then says that nothing
    // was delivered.
    const turn = replies.of(conversation.id);
    const id = textOf(body.ask_id);
    // Approvals and page requests have ids of their own: only the owner may answer those.
    const isQuestion = turn?.state.tool_calls.some(
      (one) => one.id === id && one.name === 'ask_user_question',
    );
    return c.json({ delivered: isQuestion ? turn?.answer(id, textOf(body.text)) : false });
  });

  // These requests name no conversation, so all running turns are searched. The turn must still
  // wait for the id, and the account must be the owner; being another member isn't enough.
  const waiting = (account: Account, id: string) =>
    replies.all().find((turn) => turn.waitsFor(id) && roleIn(turn.conversation, account.id) === 'owner');

  routes.post('/session/local-tools/confirm/answer', async (c) => {
    const { confirm_id, decision } = await readBody(c);
    const id = textOf(confirm_id);
    // Checked before the lookup, so that no other text can reach the waiting turn as a decision.
    if (decision !== 'once' && decision !== 'always' && decision !== 'deny')
      return refuse(400, 'Unknown decision');
    const turn = waiting(signedIn(c), id) ?? refuse(404, 'Confirmation not found');
    turn.answer(id, decision);
    return c.json({ success: true });
  });

  routes.get('/browser/login-requests/pending', (c) => {
    const account = signedIn(c);
    const id = c.req.query('conversation_id');
    // Without a conversation id, the running replies of all conversations the account owns are
    // considered. The last request in that order is returned, or null if there is none.
    const request = replies
      .all()
      .filter(
        (turn) => (!id || turn.conversation.id === id) && roleIn(turn.conversation, account.id) === 'owner',
      )
      .flatMap((turn) => turn.state.login_requests)
      .at(-1);
    return c.json({ request: request ?? null });
  });

  /** Typed values go to the browser's page. Only the user name of a remembered sign-in is stored. */
  routes.post('/browser/login-requests/:id', async (c) => {
    // The rest, typed, holds all other fields of the body. It serves as the input for the page
    // when no values record is sent.
    const { action, values, ...typed } = await readBody(c);
    const id = c.req.param('id');
    const account = signedIn(c);
    const turn = waiting(account, id) ?? refuse(409, 'Nobody waits for it any more');
    const request = turn.state.login_requests.find(({ request_id: one }) => one === id);
    const host = textOf(request?.host);
    // Remembering needs a literal true and a password that isn't empty. The password is merely
    // tested here and not passed to keepLogin.
    if (typed.remember === true && typed.password) {
      keepLogin(state.saved, account.id, host, textOf(typed.username));
      keepSite(state, account.id, host);
    }
    // Comes before the answer, because the answer lets the waiting script go on, and that script
    // may look at the page.
    browsers.of(turn.conversation.ownerId).fill(isRecord(values) ? values : typed);
    // An action other than "skip" or "manual", or none at all, counts as filled.
    const status = action === 'skip' ? 'skipped' : action === 'manual' ? 'manual' : 'filled';
    turn.answer(id, status);
    return c.json({ status });
  });

  return routes;
}
