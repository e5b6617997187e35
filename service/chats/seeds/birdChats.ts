/*
 * Writes three old chats with "heron" in different places: an ordinary conversation, a routine's
 * result and a calendar chat without a title. They begin 61 to 63 days ago.
 */
import { DAY } from '../../core/time';
import { SEEDED_ROUTINES } from '../../routines/seedIds';
import type { StartChat } from './chatWriter';
import { SEEDED_CHATS } from './seedIds';

export function writeBirdChats(chat: StartChat) {
  const birds = chat(SEEDED_CHATS.birds, 'Birds by the river', 61 * DAY);
  birds.asks('Which bird stands in the water all day?');
  // Each fish takes two UTF-16 units, so the hit's offset is larger than the number of visible
  // characters before it.
  birds.replies('🐟🐟 That is a heron, and it is fishing.');
  birds.asks('Is a white one a heron, too?');
  // Like the first question and the last answer, this lacks the word.
  birds.replies('An egret. It belongs to the same family.');
  birds.asks('在河边我看见一只苍鹭 (heron)。它在冬天会飞走吗？');
  birds.replies('A heron stays as long as the water is open.');
  birds.asks('How long does a heron live?');
  birds.replies('Fifteen years, with luck.');

  chat(SEEDED_CHATS.heronRoutine, 'Count the birds', 62 * DAY, {
    routine: { task_id: SEEDED_ROUTINES.birds, title: 'Count the birds' },
  }).replies('Seven ducks and one heron.');

  chat(SEEDED_CHATS.calendar, '', 63 * DAY, {
    context: { kind: 'today_calendar', resourceId: null },
  }).asks('Move the heron walk to Sunday.');
}
