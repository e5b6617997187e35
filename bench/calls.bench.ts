import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { session } from '../src/api/session/session';
import { createOpenChat } from '../src/chat/openChat';
import { rowKey } from '../src/chat/transcript/displayItems';
import { mountedItems } from '../src/chat/transcript/mountedItems';
import { timeSeparatorIds } from '../src/chat/transcript/timeSeparators';
import { followCall } from '../src/chat/voice/followCall';
import { changeSpoken } from '../src/conversations/calls/spokenRows';
import type { ChatRow } from '../src/conversations/transcript/chatRow';
import { createToasts } from '../src/ui/notices/toasts';
import { readCallMessage } from '../src/voice/call/session/callMessages';
import { newCallTurns, rowsAfter } from '../src/voice/call/session/callRows';
import { updateCallLevel } from '../src/voice/call/session/sharedCall';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const LEVELS = 1000;
const PARTIAL_TEXTS = 100;
const ROWS_ON_SCREEN = 6;

async function rowReadsWhileSpeaking(count: number): Promise<number> {
  await session.setAuth({ id: 'u' }, '', '');
  let reads = 0;
  const rows = Array.from(
    { length: count },
    (_, index): ChatRow => ({
      get id() {
        reads += 1;
        return `m${index}`;
      },
      get role() {
        reads += 1;
        return index % 2 ? 'assistant' : 'user';
      },
      get at() {
        reads += 1;
        return 1_700_000_000 + index * 10;
      },
      text: 'A word or two.',
      persisted: true,
    }),
  );
  const id = `c${count}`;
  const chat = createOpenChat({
    user: { id: 'u' },
    conversationId: id,
    parameters: {},
    surroundings: { toast: createToasts(), setParameters() {}, openChat() {}, openNewChat() {} },
  });
  chat.chatRows.set(rows);
  const leave = followCall(chat);
  const talk = newCallTurns(1);
  const hear = (text: string) => {
    const message = readCallMessage(JSON.stringify({ type: 'user_partial', text }));
    if (message) changeSpoken(id, (spoken) => rowsAfter(spoken, talk, message));
  };
  const show = () => {
    mountedItems(chat).slice(-ROWS_ON_SCREEN).map(rowKey);
    timeSeparatorIds(chat);
  };
  const stop = chat.voiceRows.subscribe(show);
  hear('A');
  reads = 0;
  for (let level = 0; level < LEVELS; level += 1) updateCallLevel(level % 2);
  for (let word = 0; word < PARTIAL_TEXTS; word += 1) hear(`A ${word}`);
  stop();
  leave?.();
  return reads;
}

/** The browser's fake microphone beeps, which counts as speech. */
async function messagesDrawnBySpeech(): Promise<number> {
  return withApp(async (app) => {
    const page = await app.open(PAGE_WITHOUT_APP);
    const drawn = await countDrawnViews(page, 'row.persisted');
    const made = await app.dev('long-chat', { messages: 40 });
    await page.goto(`${app.service.international}/chat/${Reflect.get(Object(made), 'conversation')}`);
    const button = (name: string) => page.getByRole('button', { name, exact: true }).last();
    await button('Voice').click();
    await button('Start').click();
    await button('Back to the chat').click();
    await page.getByText('How many boats', { exact: false }).first().waitFor();
    if (!(await drawn())) return Number.POSITIVE_INFINITY;
    const before = await drawn();
    await page.getByText('How many boats are in the', { exact: false }).first().waitFor();
    return (await drawn()) - before;
  });
}

const benches: Bench[] = [
  { name: 'other messages redrawn while somebody speaks in a call', limit: 0, run: messagesDrawnBySpeech },
  {
    name: 'messages looked at while somebody speaks in a call, in a chat of 5,000 against 20',
    limit: 1.2,
    run: async () => (await rowReadsWhileSpeaking(5000)) / (await rowReadsWhileSpeaking(20)),
  },
];

export default benches;
