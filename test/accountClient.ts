import { restartApp } from './restartApp';

/** Loads all modules again: each client is an app of its own, as on another device. */
function load() {
  restartApp();
  const store: typeof import('@/conversations/activity/activityStore') = require('@/conversations/activity/activityStore');
  const feed: typeof import('@/conversations/feed/connection/followAccount') = require('@/conversations/feed/connection/followAccount');
  const notices: typeof import('@/conversations/activity/chatEvents') = require('@/conversations/activity/chatEvents');
  const caches: typeof import('@/conversations/transcript/recentChatCaches') = require('@/conversations/transcript/recentChatCaches');
  const sends: typeof import('@/conversations/activity/localSends') = require('@/conversations/activity/localSends');
  const run: typeof import('@/chat/replies/streams/runSession') = require('@/chat/replies/streams/runSession');
  const join: typeof import('@/chat/replies/streams/joinSession') = require('@/chat/replies/streams/joinSession');
  const read: typeof import('@/chat/replies/readReplyAcrossCuts') = require('@/chat/replies/readReplyAcrossCuts');
  const events: typeof import('@/conversations/reply/streamEvents') = require('@/conversations/reply/streamEvents');
  const gates: typeof import('@/api/request/gates/gateRequesters') = require('@/api/request/gates/gateRequesters');
  const calls: typeof import('@/api/api') = require('@/api/api');
  const held: typeof import('@/api/session/session') = require('@/api/session/session');
  const cache: typeof import('@/cache/queryClient') = require('@/cache/queryClient');
  const phases: typeof import('./platform/system/appState') = require('./platform/system/appState');
  return {
    ...store,
    ...feed,
    ...events,
    ...notices,
    ...caches,
    ...sends,
    ...run,
    ...join,
    ...read,
    ...gates,
    ...calls,
    ...held,
    ...cache,
    ...phases,
  };
}

export type AccountClient = ReturnType<typeof load> & {
  /** The saved messages that this client holds, each with its author. */
  transcript(conversationId: string): string[];
  leave(): void;
};

/** Starts an app that is signed in, receives the account's events and may send messages. */
export async function startClient(
  origin: string,
  account = 'anna@example.com',
  { follows = true } = {},
): Promise<AccountClient> {
  const app = load();
  const answer = await fetch(`${origin}/api/login-with-password`, {
    method: 'POST',
    body: JSON.stringify({ account, password: 'password1' }),
  });
  const { user, access_token, refresh_token } = await answer.json();
  await app.session.setAuth(user, access_token, refresh_token);
  app.installAiDataConsentRequester(async () => true);
  const stop = follows ? app.followAccount(user.id, app.queryClient) : () => {};
  return {
    ...app,
    transcript(conversationId) {
      const messages = app.queryClient.getQueryData<readonly { is_user: boolean; content: unknown }[]>([
        'messages',
        conversationId,
      ]);
      return (messages ?? []).map(({ is_user, content }) => `${is_user ? 'user' : 'reply'}: ${content}`);
    },
    leave() {
      stop();
      app.queryClient.clear();
    },
  };
}

/** Polls for something that real connections bring about, with patience for busy machines. */
export async function until<T>(read: () => T | false | null | undefined, withinMs = 60_000): Promise<T> {
  const end = performance.now() + withinMs;
  for (;;) {
    const value = read();
    if (value) return value;
    if (performance.now() > end) throw new Error(`Waited in vain for ${read}`);
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
}
