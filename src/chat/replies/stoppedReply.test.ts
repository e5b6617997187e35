/*
 * Checks that text from one reply can't get into rows where it doesn't belong: into a reply that
 * the user has stopped, or below a newer question. Both tests open a seeded chat, let the service
 * keep streaming, and compare what `readRows` shows with what it should show.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { until } from '@test/accountClient';
import { type ChatClient, readRows, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();
let app: ChatClient;
let chat: ReturnType<ChatClient['open']>;

async function open(id: string, options = {}) {
  app = await startChatClient(service.origins().international, undefined, options);
  chat = app.open(id);
  await until(() => chat.historyQuery.get().isSuccess);
}
beforeEach(() => service.dev('speed', { characters_per_second: 300 }));
afterEach(() => {
  chat.close();
  app.leave();
});

const lastRow = () => readRows(chat).at(-1) ?? '';
const typeAndSend = (text: string) => {
  app.write(chat, { text });
  return app.send(chat);
};
const textOnServer = async () => (await app.api.streamingStatus(SEEDED_CHATS.file)).partial_content ?? '';

test("a stopped reply doesn't change although the server continues it for a while", async () => {
  await open(SEEDED_CHATS.file);
  void typeAndSend('demo long');
  await until(() => lastRow().includes('The sea'));
  // The cancel request is answered here with success, so the client shows the reply as stopped
  // while the service goes on writing it. A missing `was_active` counts as active.
  await service.fail({ path: '/session/cancel-by-conversation', status: 200, body: { success: true } });
  expect(await app.stop(chat)).toBe(true);
  const stopped = readRows(chat);
  expect(lastRow()).toMatch(/\*\[User stopped\]\*$/);

  const before = await textOnServer();
  // Waits until the server has at least 60 more characters than just after the stop, so there
  // really is new text that could have leaked into the row.
  while ((await textOnServer()).length < before.length + 60) await new Promise(setImmediate);
  // Events arrive in order: once the new title is here, earlier ones have been processed.
  await service.dev('rename', { conversation: SEEDED_CHATS.file, title: 'Stopped' });
  await until(() => chat.tempTitle.get() === 'Stopped');
  expect(readRows(chat)).toEqual(stopped);
  expect(chat.run.get().isLive).toBe(false);
});

test("a message that is sent while an older reply is being joined doesn't show that reply's text as its own", async () => {
  await open(SEEDED_CHATS.steps, { follows: false });
  const calls = jest.spyOn(globalThis, 'fetch');
  await service.dev('say', { conversation: SEEDED_CHATS.steps, text: 'demo slow' });
  await service.fail({ path: '/conversations/*/messages', delayMs: 800 });
  app.setAppPhase('background');
  app.setAppPhase('active');
  // The request for messages shows that joining the older reply has begun. Its 800 ms delay leaves
  // time to send "Mine" before the answer arrives.
  await until(() => calls.mock.calls.some(([address]) => String(address).includes('/messages')));
  const shownReplies = new Set<string>();
  chat.chatRows.subscribe(() => {
    const rows = readRows(chat);
    // Looks at the row right below the new question on each change and keeps its first 12
    // characters. An empty reply gives "reply:", and "nothing" would mean that the question stood
    // there without a reply row. Text from the older reply would add another entry.
    const reply = rows[rows.lastIndexOf('user: Mine') + 1] ?? 'nothing';
    shownReplies.add(reply.slice(0, 12).trimEnd());
  });
  void typeAndSend('Mine');
  await until(() => shownReplies.size > 1 && chat.chatRows.get().every(({ persisted }) => persisted));
  expect([...shownReplies]).toEqual(['reply:', 'reply: You w']);
});
