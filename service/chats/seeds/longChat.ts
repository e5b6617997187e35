/*
 * Writes a chat of any length up to a limit, as pairs of question and answer. The answers rotate
 * through four layouts.
 */
import { ANNA } from '../../account/seededAccounts';
import { DAY, MINUTE } from '../../core/time';
import type { ChatsState } from '../state';
import { chatWriter } from './chatWriter';

const LONGEST = 20_000;

const ANSWERS = [
  (day: number) => `Entry ${day}: calm water, nothing to report.`,
  (day: number) =>
    `Entry ${day}. The wind turned to the **north** before noon:\n\n- two boats went out\n- one came back early\n\nThe lamp was lit at six.`,
  (day: number) =>
    `Entry ${day}.\n\n${'It rained without a pause, and the keeper read the old logs once more. '.repeat(6)}`,
  (day: number) => `Entry ${day}:\n\n| hour | height |\n|---|---|\n| 6 | 1.2 m |\n| 12 | ${day % 7}.4 m |`,
];

/** Returns the id of the new chat, whose messages have different heights. */
export function writeLongChat(chats: ChatsState, messages: number): string {
  // Odd counts are rounded up to a full pair: 5 messages become 3 turns, so 6.
  const turns = Math.ceil(Math.min(LONGEST, messages) / 2);
  // A turn takes 72 seconds on the writer's clock. Allowing three minutes for each keeps the last
  // message more than a day in the past.
  const startedAt = Date.now() - DAY - turns * 3 * MINUTE;
  const chat = chatWriter(chats, { ownerId: ANNA, title: 'Log of a lighthouse' }, startedAt);
  for (let day = 1; day <= turns; day += 1) {
    chat.asks(`What happened on day ${day}?`);
    chat.replies(ANSWERS[day % ANSWERS.length]?.(day) ?? '');
  }
  return chat.conversation.id;
}
