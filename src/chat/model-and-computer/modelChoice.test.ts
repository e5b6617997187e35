/*
 * Tests model and effort choices with chat clients connected to a live test service. The `start`
 * helper opens a client and adds the switch rules to it, and `openChat` creates a conversation
 * whose single message has a given age, because that age decides whether a switch needs a
 * confirmation. Choices then go through `changeSelection`, and the tests compare what the chat
 * shows with what the service has stored. Started clients are collected in `clients`, so that they
 * can be left after each test.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { liveService } from '@test/liveService';
import type { ChatRow } from '@/conversations/transcript/chatRow';

const service = liveService();
const clients: ChatClient[] = [];
const CLAUDE = 'claude:claude-opus-5-5';

async function start() {
  const app = await startChatClient(service.origins().international);
  clients.push(app);
  // Required at run time, because a static import would load the rules before the client has
  // started.
  const rules: typeof import('./switchRules') = require('./switchRules');
  return { ...app, ...rules };
}

async function openChat(app: Awaited<ReturnType<typeof start>>, minutesAgo: number) {
  const { id } = await app.api.createConversation('Models');
  const chat = app.open(id);
  const at = new Date(Date.now() - minutesAgo * 60_000).toISOString();
  const row: ChatRow = { id: 'u1', role: 'user', text: 'Hello', at };
  // The row is set after the history has loaded, so that it replaces the loaded rows and not the
  // other way round.
  await until(() => chat.historyQuery.get().isSuccess);
  chat.chatRows.set([row]);
  return chat;
}

afterEach(() => {
  // `splice(0)` empties the list while returning its clients, so the next test doesn't leave them
  // a second time.
  for (const app of clients.splice(0)) app.leave();
});

test('an expensive switch needs a confirmation if the chat was active within the hour, until the user turns that off', async () => {
  const app = await start();
  // 59 minutes are 3,540,000 ms, just inside the window of 3,600,000 ms.
  const chat = await openChat(app, 59);
  const confirmKind = (model: string, effort: string) => app.switchConfirmKind(chat, { model, effort });
  chat.selection.set({ model: CLAUDE, effort: 'high' });
  expect([confirmKind(CLAUDE, 'high'), confirmKind(CLAUDE, 'max'), confirmKind('', 'high')]).toEqual([
    null,
    'effort',
    'model',
  ]);

  // The chat is recent, so this choice only waits in `pendingSwitch`, and the selection stays at
  // 'high'.
  app.changeSelection(chat, { model: CLAUDE, effort: 'ultra' });
  const pendingSwitch = chat.pendingSwitch.get();
  expect(pendingSwitch).toEqual({ model: CLAUDE, effort: 'ultra', effortSwitch: true });
  expect(chat.selection.get().effort).toBe('high');
  // The last argument turns off further questions, but just for effort, because `effortSwitch` is
  // true. A change of model still asks below.
  if (pendingSwitch) app.confirmModelSwitch(chat, pendingSwitch, true);
  expect(chat.selection.get().effort).toBe('ultra');
  expect(chat.ignite.get()).toBeGreaterThan(0);
  expect([confirmKind(CLAUDE, 'max'), confirmKind('', 'high')]).toEqual([null, 'model']);
  chat.close();

  // 61 minutes are 3,660,000 ms, so no question is due, although questions about the model are
  // still on.
  const old = await openChat(app, 61);
  expect(app.switchConfirmKind(old, { model: '', effort: 'high' })).toBe(null);
  old.close();
});

test("a model chosen in a new chat becomes the account's default, and otherwise belongs to the chat", async () => {
  const app = await start();
  const fresh = app.open('new', { temp: '1' });
  app.changeSelection(fresh, { model: CLAUDE, effort: 'max' });
  // `applySelection` calls the API before it first awaits anything, so the save is already issued
  // when this read begins.
  expect(await app.api.getPreferences()).toMatchObject({ preferred_model: CLAUDE });
  fresh.close();

  const chat = await openChat(app, 90);
  expect(chat.selection.get()).toEqual({ model: CLAUDE, effort: 'max' });
  // This chat has a row, so the choice is saved for the conversation, and the account keeps 'max'.
  app.changeSelection(chat, { model: CLAUDE, effort: 'low' });
  expect(await app.api.getPreferences()).toMatchObject({ preferred_reasoning_effort: 'max' });
  const id = chat.conversationId.get();
  expect(await app.api.getConversation(id)).toMatchObject({ chat_model: CLAUDE, reasoning_effort: 'low' });
  chat.close();

  // A second client has to get the choice from the service.
  const elsewhere = await start();
  const other = elsewhere.open(id);
  await until(() => other.selection.get().effort === 'low');
  other.close();
});

test("a choice that can't be saved is undone, unless there is a newer one", async () => {
  const app = await start();
  const chat = await openChat(app, 90);
  const before = chat.selection.get();
  await service.dev('fail', { path: '/conversations/*/selection', method: 'PUT', times: 2, status: 400 });
  app.changeSelection(chat, { model: CLAUDE, effort: 'low' });
  expect(chat.selection.get().effort).toBe('low');
  // The refusal brings back the selection that `applySelection` noted before it showed the new
  // one.
  await until(() => chat.selection.get().effort === before.effort);

  app.changeSelection(chat, { model: CLAUDE, effort: 'low' });
  // The second choice raises the generation, so a refusal of 'low' may no longer change what is
  // shown.
  app.changeSelection(chat, { model: CLAUDE, effort: 'medium' });
  // This round trip gives the earlier answers time to arrive before the check.
  await app.api.getPreferences();
  expect(chat.selection.get().effort).toBe('medium');
  chat.close();
});

test("in a friend's chat, the user's own model is selected, not the friend's", async () => {
  const ben = await startChatClient(service.origins().international, 'ben@example.com');
  clients.push(ben);
  await ben.api.updateConversationSelection(SEEDED_CHATS.member, CLAUDE, 'ultra');
  const anna = await start();
  const chat = anna.open(SEEDED_CHATS.member);
  const ownSelection = chat.selection.get();
  // Without this wait, the comparison would pass simply because the friend's model hasn't arrived
  // yet.
  await until(() => chat.record.get()?.chat_model === CLAUDE);
  expect(chat.selection.get()).toEqual(ownSelection);
  chat.close();
});
