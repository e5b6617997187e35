/*
 * Counts how many writes of a chat's full history begin while 100 messages are added one after
 * another. The hook for refusing writes serves as the counter.
 */
import type { Bench } from '../scripts/bench';
import type { HistoryMessage } from '../src/cache/messages/historyPages';
import { writeCachedAiMessages } from '../src/cache/messages/messageFiles';
import { refuseWrites } from '../test/device';

const HELD = 2000;
const CHANGES = 100;

const message = (index: number): HistoryMessage => ({
  id: `m${index}`,
  is_user: index % 2 === 0,
  content: [{ type: 'text', text: 'word '.repeat(100) }],
  timestamp: 1_700_000_000 + index,
});

async function writes(): Promise<number> {
  let messages = Array.from({ length: HELD }, (_, index) => message(index));
  let begun = 0;
  refuseWrites((file) => {
    // Counts a name such as chat-cache/ai-x.json.tmp, but not chat-cache/ai-x-latest.json.tmp.
    if (/chat-cache\/ai-.*(?<!-latest)\.json\.tmp$/.test(file)) begun += 1;
    return false;
  });
  const stored: Promise<void>[] = [];
  for (let change = 0; change < CHANGES; change += 1) {
    messages = [...messages, message(HELD + change)];
    // Not awaited here, so that a change can arrive while an earlier one is still being stored.
    stored.push(writeCachedAiMessages('chat', messages, { complete: true }));
    await new Promise(setImmediate);
  }
  await Promise.all(stored);
  refuseWrites(null);
  return begun;
}

const benches: Bench[] = [
  { name: 'writes for 100 changes in a row to a history of 2,000 messages', limit: 3, run: writes },
];

export default benches;
