/*
 * Keeps two lists in the shared push state: which device tokens belong to which account, and which
 * chat a device has open. A device reports its open chat again and again under a view id, with a
 * revision that tells newer reports from older ones. Reporting a chat as open also marks it as
 * read. pushSwitches returns both lists as they are.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { openConversation } from '../chats/access';
import { markRead } from '../chats/unread';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { isWatched } from './state';

/** Stores push tokens. No notification is sent. */
export function pushRoutes(service: Service) {
  const { state } = service;
  const routes = new Hono<ApiEnv>();
  const forget = (token: string) => {
    state.push.tokens = state.push.tokens.filter((one) => one.token !== token);
  };

  routes.post('/push/register', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const token = textOf(body.token) || refuse(400, 'A token is missing');
    // A device belongs to the account that signed in last.
    forget(token);
    state.push.tokens.push({ token, platform: textOf(body.platform), accountId: account.id });
    return c.json({ success: true });
  });

  routes.post('/push/unregister', async (c) => {
    signedIn(c);
    forget(textOf((await readBody(c)).token));
    return c.json({ success: true });
  });

  /** The chat that a device shows: its new messages count as read. */
  routes.post('/push/chat-view', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const viewId = textOf(body.view_id);
    // A missing or unreadable revision counts as 0.
    const revision = Number(body.revision) || 0;
    const known = state.push.views.find((one) => one.viewId === viewId && one.accountId === account.id);
    // Reports may arrive out of order.
    if (known && known.revision > revision) return c.json({ success: true });
    // Also clears out views of other devices that have not reported for 30 seconds. The known view
    // goes in either case: an active report stores it anew below, another one ends it.
    state.push.views = state.push.views.filter((one) => one !== known && isWatched(one));
    if (body.active === true) {
      const conversation = openConversation(state, account, textOf(body.conversation_id));
      // With revision 7 stored, a report with 6 is ignored, but another 7 gets here and renews
      // toldAt, which keeps the view watched.
      state.push.views.push({
        viewId,
        accountId: account.id,
        conversationId: conversation.id,
        revision,
        toldAt: Date.now(),
      });
      markRead(service, conversation, account.id);
    }
    return c.json({ success: true });
  });

  return routes;
}

export function pushSwitches({ state }: Service) {
  const routes = new Hono<ApiEnv>();
  routes.get('/push', (c) => c.json(state.push));
  return routes;
}
