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

const run: AgendaEntry = { id: 'a', conversation_id: 'c', run_id: 'r', message_id: 'sched:r' };
const chat = (focus: object) => ({ pathname: '/chat/[id]', params: { id: 'c', ...focus } });

test.each<[string, unknown, unknown]>([
  ['a result is found by its message', chatOfEntry(run), chat({ focusMsg: 'sched:r' })],
  ['else by its run', chatOfEntry({ ...run, message_id: '17' }), chat({ focusRun: 'r' })],
  [
    'a reply is given in the chat',
    waitingPageRoute({ ...run, handle: 'reply' }),
    chat({ focusMsg: 'sched:r' }),
  ],
  [
    'a page waits on the cloud computer',
    waitingPageRoute({ ...run, handle: 'screen' }),
    { pathname: '/browser', params: { view: 'c', conversationId: 'c' } },
  ],
  ['which needs a chat', waitingPageRoute({ id: 'a', handle: 'screen' }), null],
  ['anything else is up to the routine', waitingPageRoute({ ...run, handle: 'form' }), null],
])('%s', (_, index, expected) => expect(index).toEqual(expected));

const say = (entry: Omit<AgendaEntry, 'id'>, list: 'items' | 'upcoming') =>
  entryTexts({ id: 'a', title: 'Tides', ...entry }, list, { t, language: 'en', copy: todayTexts.en });

test('an entry says how it went, without the marks of its text', () => {
  expect(say({ state: 'failed', paused: true, count: 4, text: '**No**\n\n<b>page</b>' }, 'items')).toEqual({
    title: 'Tides',
    time: '',
    note: '×4',
    status: 'Failed · Paused',
    text: 'No page',
  });
  expect(say({ running: true, once: true, cadence: 'Once' }, 'upcoming')).toMatchObject({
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
])('a card says: %j', (card, line, meta) =>
  expect(cardTexts({ id: 'a', ...card }, todayTexts.en)).toEqual({ line, meta }),
);

test('the digest is being put together until something written is there', () => {
  const pulse = (...kinds: string[]) => ({
    generating: true,
    cards: kinds.map((kind) => ({ id: kind, kind })),
  });
  expect(isWritingCards(pulse('todo', 'calendar', 'task_run'))).toBe(true);
  expect(isWritingCards(pulse('todo', 'memory'))).toBe(false);
});
