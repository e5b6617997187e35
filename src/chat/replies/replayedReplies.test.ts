import { applyEvent, type TurnEvent, type TurnState } from '@service/turns/turnState';
import { session } from '@/api/session/session';
import { createOpenChat, type OpenChat } from '@/chat/openChat';
import { pendingReplyRow } from '@/chat/sending/optimisticRows';
import { changeRow } from '@/chat/state/rowChanges';
import { beginRun } from '@/chat/state/run';
import { rowKey } from '@/chat/transcript/displayItems';
import { activityOf } from '@/conversations/activity/activityStore';
import { finishConversationActivity } from '@/conversations/activity/replyEnds';
import { startConversationActivity } from '@/conversations/activity/replyStates';
import { readStreamEvent, turnState } from '@/conversations/reply/streamEvents';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { createToasts } from '@/ui/notices/toasts';
import { consumeEvent } from './consumeEvent';
import { finalize } from './endReply';
import { joinReply } from './joinReply';
import { mirrorActivity } from './mirrorActivity';
import { reconcileHistory, showUnderLiveRows } from './reconcileHistory';

const AT = '2026-05-01T10:00:00Z';
const prompt = { id: 'u1', is_user: true, content: 'How many boats?', timestamp: AT };
const say = (content: string) => ({ type: 'message', content });
const STEPS: readonly TurnEvent[] = [
  { type: 'ai_message_id', id: 's1' },
  { type: 'thinking_start', summary: true },
  { type: 'thinking', summary: true, content: 'Where are the lists?' },
  { type: 'thinking_end', summary: true, duration: 2 },
  say('I look '),
  say('into the lists. '),
  { type: 'tool_start', id: 't1', name: 'agent', input: { at: 'quay' }, text_offset: 23 },
  { type: 'tool_start', id: 't2', name: 'read_file', input: {}, text_offset: 23, parent_id: 't1' },
  { type: 'tool_progress', id: 't2', text: 'line 1\n' },
  { type: 'plan', items: [{ text: 'Count', status: 'in_progress' }] },
  { type: 'tool_end', id: 't2', output: 'No such file', status: 'error' },
  say('One is missing. '),
  { type: 'tool_end', id: 't1', output: { boats: 120 } },
  { type: 'steer_applied', client_message_id: 'u2', text_offset: 39 },
  say('There are 120 boats.'),
];

const newState = (): TurnState => ({
  session_id: 'session',
  revision: 1,
  started_at: Date.parse(AT),
  partial_content: '',
  ai_message_id: null,
  root_user_message_id: prompt.id,
  last_user_message: { id: prompt.id },
  steers: [],
  thinking_summary: '',
  thinking_duration: 0,
  thinking_active: true,
  plan: [],
  tool_calls: [],
  approval_prompts: [],
  login_requests: [],
  turn_cost: null,
  run_location: null,
  metadata: {},
  reply_complete: false,
  is_cancelled: false,
});

const stateAfter = (events: readonly TurnEvent[]): TurnState =>
  events.reduce((state, event) => {
    applyEvent(state, structuredClone(event));
    return state;
  }, newState());

let opened = 0;

function open(rows: readonly ChatRow[]): OpenChat {
  opened += 1;
  const chat = createOpenChat({
    user: { id: 'u' },
    conversationId: `c${opened}`,
    parameters: {},
    surroundings: { toast: createToasts(), setParameters() {}, openChat() {}, openNewChat() {} },
  });
  chat.mounted = true;
  chat.chatRows.set(rows);
  return chat;
}

function openSender(): OpenChat {
  const reply = pendingReplyRow(prompt.id, 'a-1');
  const chat = open([{ id: prompt.id, role: 'user', text: prompt.content, at: AT }, reply]);
  beginRun(chat, reply.id);
  return chat;
}

function play(chat: OpenChat, events: readonly TurnEvent[]) {
  for (const rawEvent of events) {
    const event = readStreamEvent(rawEvent);
    if (event) consumeEvent(chat, event);
  }
}

const join = (chat: OpenChat, state: TurnState) =>
  joinReply(chat, { ...structuredClone(state), is_streaming: true }, () => true);

function mirror(chat: OpenChat, state: TurnState) {
  const id = chat.conversationId.get();
  startConversationActivity(id, turnState(structuredClone(state)), state.session_id);
  const activity = activityOf(id);
  if (activity) mirrorActivity(chat, activity);
}

function transcriptOf(chat: OpenChat) {
  finalize(chat, chat.run.get().rowId ?? '');
  return chat.chatRows.get().map(({ role, text, thinking, thinkingDuration, tools, plan, steers }) => ({
    role,
    text,
    ...(role === 'assistant' && { thinking, thinkingDuration, plan, steers }),
    tools: tools?.map(({ id, name, status, text_offset, parent_id }) => ({
      id,
      name,
      status,
      text_offset,
      parent_id,
    })),
  }));
}

beforeAll(() => session.setAuth({ id: 'u' }, '', ''));

const CUTS = STEPS.map((_, index) => index);
const undisturbed = () => {
  const chat = openSender();
  play(chat, STEPS);
  return transcriptOf(chat);
};

const MISHAPS: Record<
  string,
  (chat: OpenChat, receivedCount: number, resumeAt: number) => Promise<OpenChat | undefined>
> = {
  async 'the stream breaks and is joined again'(chat, _, resumeAt) {
    await join(chat, stateAfter(STEPS.slice(0, resumeAt)));
    return chat;
  },
  async 'the account feed has to fill a gap'(chat, receivedCount, resumeAt) {
    mirror(chat, stateAfter(STEPS.slice(0, Math.min(receivedCount + 1, resumeAt))));
    mirror(chat, stateAfter(STEPS.slice(0, resumeAt)));
    await join(chat, stateAfter(STEPS.slice(0, resumeAt)));
    return chat;
  },
  async 'saved messages arrive meanwhile'(chat, receivedCount, resumeAt) {
    const partial = {
      id: 's1',
      is_user: false,
      content: 'I look',
      timestamp: AT,
      metadata: { turn_root_client_message_id: 'u1' },
    };
    showUnderLiveRows(chat, [prompt, ...(receivedCount % 2 ? [partial] : [])], prompt.id);
    await join(chat, stateAfter(STEPS.slice(0, resumeAt)));
    return chat;
  },
  async 'another device continues it'(_, receivedCount, resumeAt) {
    const chat = open([{ id: prompt.id, role: 'user', text: prompt.content, at: AT, persisted: true }]);
    mirror(chat, stateAfter(STEPS.slice(0, receivedCount)));
    await join(chat, stateAfter(STEPS.slice(0, resumeAt)));
    return chat;
  },
};

test.each(Object.entries(MISHAPS))(
  'a reply ends with the same text, steps and plan although %s',
  async (_, mishap) => {
    const expected = undisturbed();
    for (const receivedCount of CUTS) {
      for (const resumeAt of [receivedCount, Math.min(STEPS.length, receivedCount + 3)]) {
        const first = openSender();
        play(first, STEPS.slice(0, receivedCount));
        const chat = (await mishap(first, receivedCount, resumeAt)) ?? first;
        play(chat, STEPS.slice(resumeAt));
        expect({ heard: receivedCount, back: resumeAt, rows: transcriptOf(chat) }).toEqual({
          heard: receivedCount,
          back: resumeAt,
          rows: expected,
        });
      }
    }
  },
);

test("a final text also replaces text that hasn't been rendered yet", () => {
  const chat = openSender();
  play(chat, [
    say('There are '),
    say('100 boats.'),
    { type: 'message_replace', final: true, content: '120.' },
  ]);
  expect(transcriptOf(chat)[1]?.text).toBe('120.');
});

test('a reply that another device has stopped is replaced by the shorter saved one', () => {
  const live: ChatRow = { ...pendingReplyRow(prompt.id, 'a-1'), text: 'One, two, three', pending: false };
  const chat = open([{ id: prompt.id, role: 'user', text: prompt.content, at: AT, persisted: true }, live]);
  const stop = reconcileHistory(chat);
  const metadata = { turn_root_client_message_id: 'u1' };
  const saved = { id: 's1', is_user: false, content: 'One\n\n*[User stopped]*', timestamp: AT, metadata };
  chat.historyQuery.set({ ...chat.historyQuery.get(), data: [prompt, saved], isSuccess: true });
  expect(chat.chatRows.get().map(({ id }) => id)).toEqual(['u1', 's1']);
  stop();
});

test('a finished reply counts as saved although the saved text is shorter than the streamed one', () => {
  const live: ChatRow = { ...pendingReplyRow(prompt.id, 'a-1'), text: 'One, two, three', pending: false };
  const chat = open([{ id: prompt.id, role: 'user', text: prompt.content, at: AT, persisted: true }, live]);
  const id = chat.conversationId.get();
  const state = { ...newState(), partial_content: 'One, two, three', reply_complete: true };
  finishConversationActivity(id, 'session', turnState(state));
  expect(activityOf(id)?.phase).toBe('settling');
  const stop = reconcileHistory(chat);
  const extras = { turn_duration: 2, turn_root_client_message_id: 'u1' };
  const saved = { id: 's1', is_user: false, content: 'One, two', timestamp: AT, additional_kwargs: extras };
  chat.historyQuery.set({ ...chat.historyQuery.get(), data: [prompt, saved], isSuccess: true });
  expect(activityOf(id)?.phase).toBe('idle');
  stop();
});

test('a question that another device repeats is replaced by the new one', () => {
  const ask = (id: string, persisted?: true): ChatRow => ({ ...prompt, role: 'user', at: AT, id, persisted });
  const chat = open([
    ask('u1', true),
    ask('u2'),
    { ...pendingReplyRow('u1', 'a-1'), text: 'One', pending: false },
  ]);
  const stop = reconcileHistory(chat);
  const metadata = { turn_root_client_message_id: 'u3' };
  const reply = { id: 's3', is_user: false, content: 'One, two', timestamp: AT, metadata };
  const read = (...later: object[]) =>
    chat.historyQuery.set({
      ...chat.historyQuery.get(),
      data: [prompt, ...later].map((one) => ({ ...prompt, ...one })),
      isSuccess: true,
    });
  read();
  expect(chat.chatRows.get()).toHaveLength(3);
  chat.chatRows.set([
    ask('u1', true),
    ask('u2'),
    ask('u3', true),
    { ...pendingReplyRow('u3', 'a-3'), text: 'One' },
  ]);
  read({ id: 'u3' }, reply);
  expect(chat.chatRows.get().map(({ id }) => id)).toEqual(['u1', 'u3', 's3']);
  stop();
});

test("a snapshot that doesn't name the message doesn't show it twice", () => {
  const chat = openSender();
  const unnamed = { ...prompt, id: 'snapshot-c', timestamp: '2026-05-01T10:00:01Z' };
  showUnderLiveRows(chat, [unnamed], unnamed.id);
  expect(chat.chatRows.get().map(({ id }) => id)).toEqual(['u1', 'a-1']);
});

test.each([
  ['a message first reported without its id stands once', ['snapshot-c'], ['u1']],
  ['two equal messages stay, also without their ids', ['event-1', 'event-2'], ['event-1', 'event-2']],
])('%s', (_, reported, saved) => {
  const rows = reported.map((id): ChatRow => ({ id, role: 'user', text: prompt.content, at: AT }));
  const root = reported.at(-1) ?? '';
  const chat = open([...rows, pendingReplyRow(root, 'a-1')]);
  beginRun(chat, 'a-1');
  showUnderLiveRows(
    chat,
    saved.map((id) => ({ ...prompt, id })),
    root,
  );
  expect(chat.chatRows.get().map(({ id }) => id)).toEqual([...saved, 'a-1']);
});

test('a photo that took a while to upload stands once', () => {
  const chat = openSender();
  const file = 'db:0B5B6C1E-0000-4000-8000-00000000000a';
  const src = `/files/download?path=${encodeURIComponent(file.toLowerCase())}&token=1`;
  changeRow(chat, 'u1', (row) => ({ ...row, attachments: [{ type: 'image', src: 'x', sandboxPath: file }] }));
  const reported = { ...prompt, id: 'snapshot-c', timestamp: '2026-05-01T10:00:09Z' };
  showUnderLiveRows(chat, [{ ...reported, content: [prompt.content, { type: 'image', src }] }], reported.id);
  expect(chat.chatRows.get().map(({ id }) => id)).toEqual(['u1', 'a-1']);
});

test('a message that waits to be added to the reply stays below it when the chat is opened again', async () => {
  const waiting: ChatRow = {
    id: 'u2',
    role: 'user',
    text: 'And in summer?',
    at: '2026-05-01T10:00:09Z',
    persisted: true,
  };
  const shown: ChatRow = { id: 's1', role: 'assistant', text: 'I look ', at: '2026-05-01T10:00:09Z' };
  const chat = open([
    { id: prompt.id, role: 'user', text: prompt.content, at: AT, persisted: true },
    waiting,
    shown,
  ]);
  await join(chat, stateAfter(STEPS.slice(0, 6)));
  expect(chat.chatRows.get().map(({ id }) => id)).toEqual(['u1', 's1', 'u2']);
});

test("a reply is shown once although its question isn't loaded", async () => {
  const metadata = { voice: true, turn_root_client_message_id: 'v1' };
  const said = {
    id: 'v1',
    is_user: true,
    content: 'Hello',
    timestamp: '2026-05-01T10:05:00Z',
    metadata: { voice: true },
  };
  const answer = { ...said, id: 'v2', is_user: false, content: 'Hi', metadata };
  const copy = { ...pendingReplyRow(prompt.id, 'live-session'), text: 'I look ', at: AT };
  const chat = open([copy, ...[said, answer].map(fromHistory)]);
  mirror(chat, stateAfter(STEPS.slice(0, 5)));
  showUnderLiveRows(chat, [said, answer], prompt.id);
  await join(chat, stateAfter(STEPS.slice(0, 6)));
  showUnderLiveRows(chat, [said, answer], prompt.id);
  expect(chat.chatRows.get().map(({ text }) => text)).toEqual(['Hello', 'Hi', 'I look into the lists. ']);
});

test('a question that another device asked meanwhile gets a reply of its own', async () => {
  const chat = openSender();
  play(chat, [say('There are 120 boats.')]);
  const extras = { turn_duration: 2, turn_root_client_message_id: 'u1' };
  const answer = { ...prompt, id: 's1', is_user: false, content: 'There are 120 boats.' };
  const next = { ...prompt, id: 'u2', content: 'And in summer?', timestamp: '2026-05-01T10:05:00Z' };
  showUnderLiveRows(chat, [prompt, { ...answer, additional_kwargs: extras }, next], 'u2');
  const state = { ...newState(), session_id: 'next', root_user_message_id: 'u2', partial_content: 'Twice ' };
  await join(chat, state);
  play(chat, [say('as many.')]);
  const texts = transcriptOf(chat).map(({ text }) => text);
  expect(texts).toEqual([prompt.content, answer.content, next.content, 'Twice as many.']);
});

const bot = (id: string) => ({ id, name: `Bot ${id}`, color: 'teal' });
const BOT_TURNS: readonly TurnEvent[] = [
  { type: 'bot_turn_start', bot: bot('b1') },
  { type: 'ai_message_id', id: 's1' },
  say('I ask '),
  say('my colleague.'),
  { type: 'bot_turn_end', next_bot_id: 'b2' },
  {
    type: 'message',
    standalone: true,
    message_id: 'n1',
    metadata: { notice: { kind: 'handoff', from_bot_id: 'b1', to_bot_id: 'b2' } },
  },
  { type: 'bot_turn_start', bot: bot('b2') },
  { type: 'ai_message_id', id: 's2' },
  say('There are '),
  say('120 boats.'),
  { type: 'bot_turn_end' },
];

test("a bot's reply keeps its list key when its final id arrives late", () => {
  const chat = openSender();
  const listKeys = () => chat.chatRows.get().slice(1).map(rowKey);
  play(chat, [{ type: 'bot_turn_start', bot: bot('b1') }, say('I ask ')]);
  const before = listKeys();
  play(chat, [{ type: 'ai_message_id', id: 'late' }]);
  expect(chat.chatRows.get()[1]).toMatchObject({ id: 'late', text: 'I ask ' });
  expect(listKeys()).toEqual(before);
});

test("streamed text with a bot's name is rendered in batches, like all streamed text", () => {
  const chat = openSender();
  const piece = { ...say('more '), metadata: { sender: { kind: 'bot', bot_id: 'b1', name: 'Bot b1' } } };
  play(chat, [{ type: 'bot_turn_start', bot: bot('b1') }, piece]);
  const onRender = jest.fn();
  chat.chatRows.subscribe(onRender);
  play(chat, Array(20).fill(piece));
  expect(onRender).not.toHaveBeenCalled();
});

test('bots answer one after the other in separate rows, also after a lost connection', async () => {
  const rowsOf = (chat: OpenChat) =>
    chat.chatRows.get().map(({ id, text, metadata }) => [id, text, metadata?.sender?.bot_id]);
  const undisturbedChat = openSender();
  play(undisturbedChat, BOT_TURNS);
  expect(rowsOf(undisturbedChat)).toEqual([
    ['u1', 'How many boats?', undefined],
    ['s1', 'I ask my colleague.', 'b1'],
    ['n1', '', undefined],
    ['s2', 'There are 120 boats.', 'b2'],
  ]);
  expect(undisturbedChat.run.get().bot).toMatchObject({ ended: true, next: undefined });

  const interruptedChat = openSender();
  play(interruptedChat, BOT_TURNS.slice(0, 8));
  const metadata = { sender: { kind: 'bot', bot_id: 'b2', name: 'Bot b2', color: 'teal' } };
  const state = { ...newState(), partial_content: 'There are ', ai_message_id: 's2', metadata };
  await join(interruptedChat, state);
  play(interruptedChat, BOT_TURNS.slice(9));
  expect(rowsOf(interruptedChat)).toEqual(rowsOf(undisturbedChat));
});

test("a reply that isn't saved yet stays above the next question", () => {
  const next = { ...prompt, id: 'u2', timestamp: '2026-05-01T10:01:00Z' };
  const chat = open([
    { id: 'u1', role: 'user', at: AT, persisted: true },
    { ...pendingReplyRow('u1', 'a-1'), text: 'One', at: AT, pending: false },
    { id: 'u2', role: 'user', at: next.timestamp },
    { ...pendingReplyRow('u2', 'a-2'), at: next.timestamp },
  ]);
  beginRun(chat, 'a-2');
  showUnderLiveRows(chat, [prompt, next], 'u2');
  expect(chat.chatRows.get().map(({ id }) => id)).toEqual(['u1', 'a-1', 'u2', 'a-2']);
});
