/*
 * Pins down the rules of search that are easy to break unnoticed: the order of hits, the grouping
 * of chats, the wording of days, the rows of a tab and the failures it reports. The tests chain
 * the real functions, from raw records through candidates and ranking to rows, and replace only
 * the clock. Records hold just the fields that a rule depends on.
 */
import type { Conversation } from '@/api/records/conversation';
import { normalizeConversation } from '@/api/records/conversation';
import { t } from '@/i18n/translation';
import { chatHitGroups, searchDay, shownHits } from './chatHitGroups';
import {
  friendCandidates,
  projectCandidates,
  rankCustomizeHits,
  rankFriends,
  rankTexts,
  skillCandidates,
} from './ranking';
import { resultRows, type SearchResults, shownFailures } from './resultList';

/**
 * Normalization can yield nothing, so a record it rejects stops the test here instead of passing
 * on as an empty hit.
 */
const hit = (id: string, more: object = {}): Conversation => {
  const conversation = normalizeConversation({ id, kind: 'chat', ...more });
  if (!conversation) throw new Error('No conversation');
  return conversation;
};

const project = (id: string, name: string, description = '', updated_at = '') => ({
  id,
  name,
  description,
  updated_at,
});
/**
 * Lets a test fill in only the categories it is about, as `SearchResults` requires them all.
 */
const NO_RESULTS: SearchResults = {
  chats: [],
  projects: [],
  files: [],
  customize: [],
  friends: [],
  routines: [],
};

test('hits at the beginning of a title come first, then within titles, then in descriptions, each the newest first', () => {
  const projects = projectCandidates([
    project('described', 'Choir', 'The BOAT house', '2026-05-01'),
    project('part', 'My boat', '', '2026-04-01'),
    project('old', 'Boats', '', '2026-01-01'),
    project('new', 'boat $&', '', '2026-02-01'),
    project('undated', 'Boat'),
    project('other', 'Garden'),
    project('accents', 'Jardín de otoño'),
    project('capitals', 'LINKEDIN'),
  ]);
  const found = (words: string) =>
    rankTexts(projects, words).map(({ item }) => ('id' in item ? item.id : ''));
  // The place of the match outweighs the date: `described` is the newest but matches only in its
  // description, and `part` is newer than the three titles that begin with the word. Among those,
  // the one without a date comes last.
  expect(found('boat')).toEqual(['new', 'old', 'undated', 'part', 'described']);
  // `$&` has a meaning of its own in replacement texts, and `$` in regular expressions, so this
  // fails if the words aren't taken literally.
  expect(found('$&')).toEqual(['new']);
  // A query without accents finds a title that has them, even if it stops in the middle of a word.
  expect(found('jardin de oto')).toEqual(['accents']);
  expect(found('linkedin')).toEqual(['capitals']);
});

test("a friend's email address is shown only if the name doesn't match", () => {
  const friends = friendCandidates([
    { friendship_id: '1', user_id: 'a', name: ' Ben ', email: 'ben@x.org' },
    { friendship_id: '2', user_id: 'b', name: 'Cleo', email: 'bench@x.org' },
    { friendship_id: '3', user_id: 'c', name: '', email: 'benno@x.org' },
  ]);
  // Ben's name is trimmed and matches, so his address stays hidden. The friend without a name has
  // the address as the title, so it isn't repeated below. Cleo matches by address alone, which
  // therefore has to be shown and ranks last.
  expect(rankFriends(friends, 'ben').map(({ title, subtitle }) => [title, subtitle])).toEqual([
    ['Ben', ''],
    ['benno@x.org', ''],
    ['Cleo', 'bench@x.org'],
  ]);
});

test('skills that only the server found come last, with the parts that matched', () => {
  const skill = (id: string, name_en: string, more = {}) => ({ id, name_en, ...more });
  const candidates = (skills: Parameters<typeof skillCandidates>[0]) => skillCandidates(skills, t, 'en');
  const ranked = rankCustomizeHits(
    {
      connectors: [],
      skills: candidates([
        skill('studio', 'Studio'),
        skill('slides', 'Slides'),
        skill('own', 'Brand', { installed: true }),
      ]),
      foundSkills: candidates([
        skill('far', 'Logos'),
        skill('studio', 'Studio', { matched: [skill('v', 'Voice')] }),
      ]),
    },
    'brand',
  );
  // "Slides" is missing because neither its name nor the server matched it. "Studio" is in both
  // lists but appears once, with the matching part that only the server's record has. Both skills
  // that don't contain the word themselves get rank 3, behind the 0 of a title that begins with
  // it.
  expect(ranked.map(({ key, rank, subtitle }) => [key, rank, subtitle])).toEqual([
    ['skill:own', 0, ''],
    ['skill:studio', 3, 'Includes: Voice'],
    ['skill:far', 3, ''],
  ]);
});

test("hits are grouped by conversation, without those of the app's own pages", () => {
  const groups = chatHitGroups(
    [
      hit('a', { title: 'AI 助手', conversation_hits: 12, excerpt: 'one' }),
      hit('b', { context_kind: 'today_calendar', excerpt: 'hidden' }),
      hit('c', { title: ' ', context_kind: 'routine_run' }),
      hit('d', { kind: 'ai', title: null }),
      hit('a', { kind: 'room', title: 'Ben' }),
      hit('a'),
      ...['two', 'three', 'four'].map((excerpt) => hit('a', { excerpt })),
    ],
    t,
    'en',
  );
  // The calendar's hit is gone, and a blank title becomes "New chat". The room with the id `a`
  // stays apart from the chat with the same id, so the id alone doesn't make a group. The 12 is
  // the count given in the record, not the number of hits passed in.
  expect(groups.map(({ title, isRoutine, meta }) => [title, isRoutine, meta])).toEqual([
    ['AI assistant', false, '12 results'],
    ['New chat', true, ''],
    ['AI assistant', false, ''],
    ['Ben', false, ''],
  ]);
  const [first] = groups;
  if (!first) throw new Error('No group');
  const texts = (isUnfolded: boolean) => shownHits(first, isUnfolded).lines.map(({ excerpt }) => excerpt);
  // The chat has four excerpts; its hit without one adds no line. Folded, two are shown, which
  // leaves the 2 expected of `more`.
  expect(texts(false)).toEqual(['one', 'two']);
  expect(texts(true)).toEqual(['one', 'two', 'three', 'four']);
  expect(shownHits(first, false).more).toBe(2);
});

// Today gives the time, another day of this year the day and month, an earlier year the full date,
// and an unreadable time an empty text. The times have no zone and are read as local, like the
// faked clock, so the result doesn't depend on the machine's zone.
test.each([
  ['2026-03-05T09:07:00', 'en', '09:07'],
  ['2026-03-04T23:59:00', 'en', 'Mar 4'],
  ['2025-12-31T12:00:00', 'ja', '2025年12月31日'],
  ['2025-12-31T12:00:00', 'zh-TW', '2025年12月31日'],
  ['soon', 'en', ''],
] as const)('the day of %s in %s', (time, language, day) => {
  // Months count from zero, so this is 5 March 2026, at 10:00.
  jest.useFakeTimers({ now: new Date(2026, 2, 5, 10) });
  expect(searchDay(time === 'soon' ? time : new Date(time), language)).toBe(day);
  jest.useRealTimers();
});

test('in the "all" tab, hits in titles are above the chats and others below, a few of each kind', () => {
  const described = projectCandidates([project('1', 'Choir', 'boats')]);
  const friends = friendCandidates(
    Array.from({ length: 5 }, (_, place) => ({
      friendship_id: `${place}`,
      user_id: `${place}`,
      name: 'Boatman',
    })),
  );
  const results = {
    ...NO_RESULTS,
    chats: chatHitGroups([hit('a')], t, 'en'),
    projects: rankTexts(described, 'boat'),
    friends: rankFriends(friends, 'boat'),
  };
  const rows = resultRows('all', results);
  expect(rows.flatMap((row) => (row.type === 'head' ? [[row.category, row.hasMore]] : []))).toEqual([
    ['friends', true],
    ['chats', false],
    ['projects', false],
  ]);
  // Three heads, four of the five friends, one chat and one project. The friends' own tab below
  // has no head and no limit.
  expect(rows).toHaveLength(3 + 4 + 1 + 1);
  expect(resultRows('friends', results)).toHaveLength(5);
});

const CHATS = { category: 'chats', isPrimary: true } as const;
const FRIENDS = { category: 'friends' } as const;

// A failed primary list is reported whether or not there are results. Friends alone are reported
// only when nothing was found, and once even if listed twice. The last case shows that a tab for
// one category passes on whatever it is given, so the caller has to choose the lists that belong
// to it.
test.each([
  ['all', false, [CHATS, FRIENDS], ['chats']],
  ['all', true, [CHATS, FRIENDS], ['chats']],
  ['all', false, [FRIENDS], []],
  ['all', true, [FRIENDS, FRIENDS], ['friends']],
  ['friends', false, [CHATS, FRIENDS], ['chats', 'friends']],
] as const)(
  'failed searches that are reported in the tab "%s", without any results: %s',
  (tab, isEmpty, failed, told) => {
    expect(shownFailures(failed, tab, isEmpty)).toEqual(told);
  },
);
