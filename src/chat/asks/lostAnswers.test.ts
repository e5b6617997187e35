/*
 * Follows a half-typed answer from the form of a waiting question to where it ends up. When the
 * question is gone, the typed text becomes a failed item in the outbox tray; text that was already
 * sent is dropped; and a question that still waits keeps its form across a restart. Each test
 * works on the client and temporary chat that beforeEach puts into app and chat. The restart test
 * replaces both, so afterEach closes the current pair.
 */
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
  // The tests pass the conversation's id to the API, so they can't begin before it exists.
  await until(() => chat.createdHere.get());
});
afterEach(() => {
  chat.close();
  app.leave();
});

const waitingAsk = () => askIndex(chat.chatRows.get()).waiting;

async function typeAnswer(question: string, other: string) {
  app.write(chat, { text: question });
  void app.send(chat);
  const openAsk = await until(waitingAsk);
  const answer = { picked: [], other, otherOn: true, skipped: false };
  // The key has to be the one that the waiting question yields, or the form would count as
  // belonging to another question. otherOn has to be true, since typed text is only rescued from
  // drafts that have it on.
  chat.halfAnswers.set({ key: waitingAskKey(openAsk), state: { step: 0, drafts: [answer] } });
  return openAsk;
}

/**
 * With no rows, every() would be true at once; typeAnswer has already waited for a question in the
 * rows by then.
 */
const isSettled = () =>
  !chat.run.get().isLive && chat.chatRows.get().every(({ persisted }) => persisted === true);

test.each([
  [
    'answers the question',
    'demo ask',
    (askId: string) => app.api.answerAsk(chat.conversationId.get(), askId, 'By boat'),
  ],
  [
    'sends another message instead',
    'demo ask later',
    () => service.dev('say', { conversation: chat.conversationId.get(), text: 'Never mind' }),
  ],
  ['stops the reply', 'demo ask', () => app.stop(chat)],
])('a half-typed answer to a question moves to the tray when another device %s', async (_, prompt, act) => {
  const openAsk = await typeAnswer(prompt, 'In a balloon');
  // Text in the composer shows that the rescued answer goes to the tray without replacing or
  // joining the draft.
  app.write(chat, { text: 'Half writ' });
  await act(openAsk.ask.id);
  const [returned] = await until(() => {
    const { items } = app.chatOutbox(chat).state.get();
    return items.some(({ status }) => status === 'failed') && items;
  });
  expect(returned?.text).toBe('In a balloon');
  expect([chat.draft.get().text, chat.halfAnswers.get()]).toEqual(['Half writ', null]);
});

test("an answer that was sent from this device isn't kept as unsent text", async () => {
  const openAsk = await typeAnswer('demo ask', 'In a balloon');
  // The same words as in the form: the settled answer contains them, so nothing is left over to
  // return to the composer.
  await app.api.answerAsk(chat.conversationId.get(), openAsk.ask.id, 'In a balloon');
  await until(isSettled);
  expect([chat.draft.get().text, chat.halfAnswers.get()]).toEqual(['', null]);
});

test.each([
  ['question that followed a finished reply', 'demo ask wordily', isSettled],
  ['question inside a running reply', 'demo ask', () => true],
])(
  'after a restart of the app, the half-typed answer is still there for a %s',
  async (_, question, isReady) => {
    await typeAnswer(question, 'In a balloon');
    await until(isReady);
    const id = chat.conversationId.get();
    const answers = chat.halfAnswers.get();
    chat.close();
    app.leave();
    app = await startChatClient(service.origins().international);
    chat = app.open(id);
    // The test puts the form back itself, before the history has loaded. What it checks is that
    // loading doesn't mistake the question for one that is gone.
    chat.halfAnswers.set(answers);
    await until(() => chat.historyTried.get() && waitingAsk());
    expect([chat.draft.get().text, chat.halfAnswers.get()]).toEqual(['', answers]);
  },
);
