/*
 * Checks the tabs and rows of the pickers for connectors and skills on small lists. Names equal
 * ids here, and rows are compared as a line of ids, so their order is checked too.
 */
import {
  connectorPickerRows,
  connectorPickerTabs,
  type SkillAnswers,
  skillPickerRows,
  skillPickerTabs,
} from './pickerLists';

const connector = (id: string, group: string, rest = {}) => ({ id, name_en: id, group, ...rest });
const CONNECTORS = [
  connector('etsy', 'ecommerce', { tagline_en: 'Shops' }),
  connector('mystery', 'unheard'),
  connector('youtube', 'social', { popular: true }),
  connector('shopify', 'ecommerce', { popular: true }),
];

test('connectors have a tab for each group in use', () => {
  // The unknown group of "mystery" ends up in "group:other". Tabs follow the fixed order of
  // groups: "social" comes first although "etsy" leads the list.
  expect(connectorPickerTabs(CONNECTORS).map(({ key }) => key)).toEqual([
    'all',
    'popular',
    'group:social',
    'group:ecommerce',
    'group:other',
  ]);
  expect(connectorPickerTabs([connector('a', 'jobs')]).map(({ key }) => key)).toEqual(['all', 'group:jobs']);
});

// Typed text overrides the tab: on "popular", the full-width letters also find "etsy", by its
// tagline "Shops". A blank counts as nothing typed.
test.each([
  ['all', '', 'youtube shopify etsy mystery'],
  ['group:other', ' ', 'mystery'],
  ['group:ecommerce', '', 'shopify etsy'],
  ['popular', 'ＳＨＯＰ', 'shopify etsy'],
])('connectors on the tab %s, with %j typed', (tab, search, ids) =>
  expect(
    connectorPickerRows(CONNECTORS, 'en', search, tab)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(ids),
);

const skill = (id: string, rest = {}) => ({ id, name_en: id, ...rest });
const SKILLS = [
  skill('plain'),
  skill('letter', { mine: true, installed: true }),
  skill('slides', { curated: true }),
];

test('skills have a tab for added ones if there are any, and for each category that isn’t empty', () => {
  const counts = [
    { key: 'academic', count: 4 },
    { key: 'office', count: 2 },
    { key: 'slides', count: 0 },
  ];
  // "academic" isn't a key in the table of categories and "slides" has a count of 0, so only
  // "office" gets a tab.
  expect(skillPickerTabs(SKILLS, counts).map(({ key }) => key)).toEqual(['added', 'all', 'cat:office']);
  expect(skillPickerTabs([skill('plain')]).map(({ key }) => key)).toEqual(['all']);
});

// The server's results aren't matched again, so "haiku" stays in the search for "l". Earlier
// results are: "hat" is dropped for "hai".
test.each<[string, string, string, SkillAnswers, string]>([
  ['featured, without the user’s own', 'all', '', {}, 'slides plain'],
  ['added', 'added', '', {}, 'letter'],
  [
    'a category whose pages overlap',
    'cat:office',
    '',
    { category: [skill('a'), skill('b'), skill('a')] },
    'a b',
  ],
  [
    'a search, with the server’s results first',
    'added',
    'l',
    { found: [skill('haiku'), skill('slides')] },
    'haiku slides plain letter',
  ],
  [
    'a running search, with earlier results that match',
    'all',
    'hai',
    { stale: [skill('haiku'), skill('hat')] },
    'haiku',
  ],
])('skills, %s', (_, tab, search, answers, ids) =>
  expect(
    skillPickerRows(SKILLS, 'en', search, tab, answers)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(ids),
);

test('a search result shows whether the skill is added, and which of its parts match', () => {
  const matched = [skill('part')];
  const [row] = skillPickerRows([skill('studio', { installed: true })], 'en', 'part', 'all', {
    found: [skill('studio', { matched })],
  });
  // `installed` comes from the listed record, `matched` from the search result.
  expect(row?.skill).toMatchObject({ installed: true, matched });
});
