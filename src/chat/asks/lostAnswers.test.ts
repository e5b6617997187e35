import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { askIndex } from '@/chat/transcript/askIndex';
import { waitingAskKey } from './liveAsk';

fastTime();
const service = liveService();
let app: ChatClient;
let chat: ReturnType<ChatClient['open']>;

beforeEach(async () => {
  app = await startChatClient(service.origins().international);
  chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
});
afterEach(() => {
  chat.close();
  app.leave();
});

const waiting = () => askIndex(chat.chatRows.get()).waiting;

async function typeAnswer(question: string, other: string) {
  app.write(chat, { text: question });
  void app.send(chat);
  const open = await until(waiting);
  const answer = { picked: [], other, otherOn: true, skipped: false };
  chat.halfAnswers.set({ key: waitingAskKey(open), state: { step: 0, drafts: [answer] } });
  return open;
}

const isSettled = () =>
  !chat.run.get().isLive && chat.chatRows.get().every(({ persisted }) => persisted === true);

test.each([
  [
    'answers it',
    'demo ask',
    (askId: string) => app.api.answerAsk(chat.conversationId.get(), askId, 'By boat'),
  ],
  [
    'writes something else',
    'demo ask later',
    () => service.dev('say', { conversation: chat.conversationId.get(), text: 'Never mind' }),
  ],
  ['stops its reply', 'demo ask', () => app.stop(chat)],
])('what was typed to a question waits above the composer when another device %s', async (_, ask, act) => {
  const open = await typeAnswer(ask, 'In a balloon');
  app.write(chat, { text: 'Half writ' });
  await act(open.ask.id);
  const [returned] = await until(() => {
    const { items } = app.chatOutbox(chat).state.get();
    return items.some(({ status }) => status === 'failed') && items;
  });
  expect(returned?.text).toBe('In a balloon');
  expect([chat.draft.get().text, chat.halfAnswers.get()]).toEqual(['Half writ', null]);
});

test('an answer that was given from here comes back to nobody', async () => {
  const open = await typeAnswer('demo ask', 'In a balloon');
  await app.api.answerAsk(chat.conversationId.get(), open.ask.id, 'In a balloon');
  await until(isSettled);
  expect([chat.draft.get().text, chat.halfAnswers.get()]).toEqual(['', null]);
});

test.each([
  ['long question that comes after its reply', 'demo ask wordily', isSettled],
  ['reply that still runs', 'demo ask', () => true],
])('what was typed waits in an app that starts anew for a %s', async (_, question, isReady) => {
  await typeAnswer(question, 'In a balloon');
  await until(isReady);
  const id = chat.conversationId.get();
  const answers = chat.halfAnswers.get();
  chat.close();
  app.leave();
  app = await startChatClient(service.origins().international);
  chat = app.open(id);
  chat.halfAnswers.set(answers);
  await until(() => chat.historyTried.get() && waiting());
  expect([chat.draft.get().text, chat.halfAnswers.get()]).toEqual(['', answers]);
});
