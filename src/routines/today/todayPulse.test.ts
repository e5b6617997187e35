/*
 * Checks the functions that turn agenda entries and cards into routes and texts, without rendering
 * or a server. Small fixtures supply the common fields, and each case adds or replaces just those
 * that select the branch under test.
 */
import { t } from '@/i18n/translation';
import {
  type AgendaEntry,
  cardTexts,
  chatOfEntry,
  entryTexts,
  isWritingCards,
  type PulseCard,
  waitingPageRoute,
} from './todayPulse';
import { todayTexts } from './todayTexts';

/**
 * Has both a message and a run, so it also shows which one wins; the cases below replace single
 * fields to reach the other branches.
 */
const run: AgendaEntry = { id: 'a', conversation_id: 'c', run_id: 'r', message_id: 'sched:r' };
const chat = (focus: object) => ({ pathname: '/chat/[id]', params: { id: 'c', ...focus } });

// The second column already holds the returned route: the functions run while the table is built,
// and the test body only compares.
test.each<[string, unknown, unknown]>([
  ['a result opens the chat at its message', chatOfEntry(run), chat({ focusMsg: 'sched:r' })],
  [
    'without a message, the chat opens at the run',
    chatOfEntry({ ...run, message_id: '17' }),
    chat({ focusRun: 'r' }),
  ],
  [
    'a question is answered in the chat',
    waitingPageRoute({ ...run, handle: 'reply' }),
    chat({ focusMsg: 'sched:r' }),
  ],
  [
    'a web page waits in the cloud browser',
    waitingPageRoute({ ...run, handle: 'screen' }),
    { pathname: '/browser', params: { view: 'c', conversationId: 'c' } },
  ],
  ['without a chat, there is no browser to open', waitingPageRoute({ id: 'a', handle: 'screen' }), null],
  ['other entries open the routine itself', waitingPageRoute({ ...run, handle: 'form' }), null],
])('%s', (_, route, expected) => expect(route).toEqual(expected));

const textsOf = (entry: Omit<AgendaEntry, 'id'>, list: 'items' | 'upcoming') =>
  entryTexts({ id: 'a', title: 'Tides', ...entry }, list, { t, language: 'en', copy: todayTexts.en });

test('an entry shows its result as plain text', () => {
  // The emphasis marks and the tag disappear, and the blank line becomes one space. There is no
  // `at`, so the time is empty.
  expect(
    textsOf({ state: 'failed', paused: true, count: 4, text: '**No**\n\n<b>page</b>' }, 'items'),
  ).toEqual({
    title: 'Tides',
    time: '',
    note: '×4',
    status: 'Failed · Paused',
    text: 'No page',
  });
  // `running` takes the place of the time, and `once` suppresses the cadence although one is
  // given.
  expect(textsOf({ running: true, once: true, cadence: 'Once' }, 'upcoming')).toMatchObject({
    time: 'Running',
    text: '',
  });
});

test.each<[Omit<PulseCard, 'id'>, string, string]>([
  [{ kind: 'todo', body: 'Tomorrow' }, 'Tomorrow · To-do', ''],
  [{ kind: 'todo' }, 'To-do', ''],
  [
    { kind: 'calendar', items: [{ when: '09:00', title: 'Tea' }, { cadence: 'Daily' }] },
    '09:00 Tea · Daily',
    'Schedule',
  ],
  [{ kind: 'weather', body: 'Rain' }, 'Rain', ''],
])('texts of the card %j', (card, line, meta) =>
  expect(cardTexts({ id: 'a', ...card }, todayTexts.en)).toEqual({ line, meta }),
);

test('the server is still writing until the first written suggestion is there', () => {
  const pulse = (...kinds: string[]) => ({
    generating: true,
    cards: kinds.map((kind) => ({ id: kind, kind })),
  });
  // None of these kinds ends the writing: `task_run` is filtered out first, and the other two may
  // be there before the suggestions.
  expect(isWritingCards(pulse('todo', 'calendar', 'task_run'))).toBe(true);
  expect(isWritingCards(pulse('todo', 'memory'))).toBe(false);
});
