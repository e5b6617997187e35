/*
 * Checks the two halves of the "@" menu: how the query is found in the text and removed from it,
 * and which items a query offers in which order. The menu cases compare only item keys, joined by
 * spaces, so one string shows both choice and order.
 */
import { type AtMenuOptions, buildAtMenu } from './atMenu';
import { parseAtTrigger, stripAtTrigger } from './atTrigger';

// A null caret stands for the end of the text, and so does 99, which lies beyond it. With the
// caret at 8, only "s" of "sli" belongs to the query. An "@" straight after a Latin letter finds
// nothing, while one after a Chinese character does.
test.each([
  ['hello @', null, ''],
  ['hello @sli', null, 'sli'],
  ['hello @sli', 8, 's'],
  ['a\n＠幻灯', null, '幻灯'],
  ['　@a', null, 'a'],
  ['用@幻灯', null, '幻灯'],
  ['你好，@', null, ''],
  ['anna@example', null, null],
  ['@a@b', null, null],
  ['@a ', null, null],
  ['@a', 99, 'a'],
])('%j with the caret at %s asks for %j', (text, caret, query) =>
  expect(parseAtTrigger(text, caret)?.query ?? null).toBe(query),
);

test.each([
  ['a single space stays', 'ask @sli now', 8, 'ask now', 4],
  ['what follows stays', '@slides', 4, 'des', 0],
])('removing the "@" and its query: %s', (_, text, caret, left, at) =>
  expect(stripAtTrigger(text, parseAtTrigger(text, caret))).toEqual({ text: left, caret: at }),
);

// The range ends at 5 but the text has only 2 characters, so nothing is cut and the caret goes to
// the end.
test('a text that has changed since the "@" was found stays as it is', () =>
  expect(stripAtTrigger('ab', { start: 0, end: 5, query: 'abcd' })).toEqual({ text: 'ab', caret: 2 }));

const source = (id: string, rest = {}) => ({ id, name_en: id, ...rest });
/**
 * The order counts: `github` comes third for a new user because it is the first source left after
 * the defaults `tiktok` and `reddit`.
 */
const SOURCES = [
  source('github', { name_zh: '代码', tagline_en: 'Read repositories' }),
  source('etsy'),
  source('reddit', { popular: true }),
  source('tiktok'),
  source('douyin'),
];
const skill = (id: string, rest = {}) => ({ id, name_en: id, ...rest });
const SKILLS = [
  skill('poster', { curated: true }),
  skill('plain'),
  skill('pdf', { installed: true, description_en: 'Merge posters' }),
  skill('budget'),
];

const menu = (query: string, rest: Partial<AtMenuOptions> = {}) =>
  buildAtMenu({ query, language: 'en', cn: false, sources: SOURCES, skills: SKILLS, ...rest });
const offered = (query: string, rest?: Partial<AtMenuOptions>) =>
  menu(query, rest)
    .items.map(({ key }) => key)
    .join(' ');

// In the second case `gone` vanishes, because recent connectors are mere ids that must be found
// among the sources. `old` stays although the list lacks it, because recent skills are whole
// records.
test.each<[string, string, Partial<AtMenuOptions>, string]>([
  [
    'to a new user',
    '',
    {},
    'scenario:image scenario:video connector:tiktok connector:reddit connector:github skill:pdf skill:poster skill:plain',
  ],
  [
    'on the mainland, with picks that may be gone',
    '',
    { cn: true, recentConnectors: ['gone', 'etsy'], recentSkills: [skill('old'), skill('budget')] },
    'scenario:image scenario:video connector:etsy connector:douyin connector:reddit skill:old skill:budget skill:pdf',
  ],
  [
    'with nothing loaded',
    '',
    { sources: [], skills: [], loadingSkills: true },
    'scenario:image scenario:video picker:connectors',
  ],
  ['for full-width letters', 'ＤＲＡＷ', {}, 'scenario:image'],
  ['for a word of a picker', '技能', {}, 'picker:skills'],
  ['for a name in another language, and a line about it', '代码', {}, 'connector:github'],
  ['for what is said about them', 'reposit', {}, 'connector:github'],
  ['for skills: own ones first', 'poster', {}, 'skill:pdf skill:poster'],
  [
    'for skills: the latest before all, and what the server found',
    'poster',
    { recentSkills: [skill('poster')], remoteSkills: [skill('haiku'), skill('plain')] },
    'skill:poster skill:pdf skill:haiku skill:plain',
  ],
  ['for nothing', 'zzz', {}, ''],
])('the menu offers %s', (_, query, rest, expected) => expect(offered(query, rest)).toBe(expected));

test('a section says "loading" only while it has no items', () => {
  // `loadingSkills` is true in both calls; only the emptied list makes the difference.
  const waits = (rest: Partial<AtMenuOptions>) =>
    menu('', { loadingSkills: true, ...rest }).sections.find(({ key }) => key === 'skills')?.loading;
  expect([waits({ skills: [] }), waits({})]).toEqual([true, false]);
});
