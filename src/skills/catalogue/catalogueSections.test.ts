/*
 * Checks which sections `catalogueSections` builds from a small fixed catalogue, and in what order
 * their rows come. `sectionsOf` lays a partial view and partial data over defaults and reduces
 * each section to its title, row keys and "more" count. Sections without rows are dropped by the
 * tested function, so they don't appear in the expectations.
 */
import type { Skill } from '@/skills/records/skill';
import { type CatalogueView, catalogueSections, keyOf } from './catalogueSections';

/**
 * The id doubles as the English name, so a search text can be checked against the ids in the
 * expectations.
 */
const skill = (id: string, rest: Partial<Skill> = {}): Skill => ({
  id,
  name_en: id,
  category: 'coding',
  ...rest,
});
const mine = { installed: true };

/**
 * Two skills differ in stars to show the sorting. 'added' was already added when the list was
 * opened, 'just-added' only since then. 'removed' isn't added now, but its absence from `notAdded`
 * says that it was at the start.
 */
const skills = [
  skill('few', { stars: 3 }),
  skill('many', { stars: 9 }),
  skill('added', { ...mine, category: 'life' }),
  skill('just-added', mine),
  skill('removed', { category: 'office' }),
  skill('whole', { category: 'slides' }),
];
/**
 * Nine connectors are one more than the preview shows. The last is the only popular one, so it
 * must move to the front, and the last two have an unknown group that must end up under 'other'.
 */
const connectors = Array.from({ length: 9 }, (_, index) => ({
  id: `c${index}`,
  name_en: `Source ${index}`,
  group: index < 7 ? 'social' : 'unheard-of',
  popular: index === 8,
}));
/**
 * Only 'coding' has a count, so it is the only category that can get a "more" link: 40 against
 * three rows.
 */
const catalogue = {
  skills,
  counts: [{ key: 'coding', count: 40 }],
  connectors,
  notAdded: new Set(['few', 'many', 'just-added', 'whole']),
  answers: {},
};

/**
 * `answers` can replace any field of the catalogue, not just the one of the same name.
 */
const sectionsOf = (view: Partial<CatalogueView>, answers: Partial<typeof catalogue> = {}) =>
  catalogueSections(
    { ...catalogue, ...answers },
    { scope: 'all', category: 'all', group: 'all', query: '', language: 'en', ...view },
  ).map(({ title, rows, more }) => [title, rows.map(keyOf).join(' '), more?.count]);

test('a skill that was just added keeps its place, a removed one goes back to its category', () => {
  expect(sectionsOf({ scope: 'skills' })).toEqual([
    ['customize.mySkills', 'skill:added', undefined],
    ['skills.catSlides', 'skill:whole', undefined],
    ['skills.catOffice', 'skill:removed', undefined],
    ['skills.catCoding', 'skill:many skill:few skill:just-added', 40],
  ]);
});

// The search case starts with a full-width letter, so it finds 'Source 3' only if width and case
// are both ignored.
test.each<[string, Partial<CatalogueView>, unknown]>([
  [
    'all: popular connectors first, and no more than eight',
    {},
    [
      'customize.scopeConnectors',
      'connector:c8 connector:c0 connector:c1 connector:c2 connector:c3 connector:c4 connector:c5 connector:c6',
      9,
    ],
  ],
  [
    'connectors by group',
    { scope: 'connectors' },
    ['connectors.other', 'connector:c7 connector:c8', undefined],
  ],
  ['one group', { scope: 'connectors', group: 'other' }, [undefined, 'connector:c7 connector:c8', undefined]],
  [
    'a search finds connectors too',
    { query: 'ｓource 3' },
    ['customize.scopeConnectors', 'connector:c3', undefined],
  ],
])('sections: %s', (_, view, section) => {
  // Looks for one section among the result, because a view such as 'all' returns skill sections as
  // well.
  expect(sectionsOf(view)).toContainEqual(section);
});

test('a search includes the server’s results, also old ones that match the new text', () => {
  // 'whole' is also in the catalogue and contains 'brand' only through its `matched` skill;
  // 'unlisted' doesn't contain it at all and is kept because the server found it.
  const found = [skill('whole', { matched: [{ id: 'p', name_en: 'Brand' }] }), skill('unlisted')];
  expect(sectionsOf({ scope: 'skills', query: 'brand' }, { answers: { found } })).toEqual([
    [undefined, 'skill:whole skill:unlisted', undefined],
  ]);
  // As stale results the same two must match the text themselves. 'un' occurs in 'unlisted' but
  // not in 'whole' or 'Brand'.
  expect(sectionsOf({ scope: 'skills', query: 'un' }, { answers: { stale: found } })).toEqual([
    [undefined, 'skill:unlisted', undefined],
  ]);
});

test('favorites are all skills that the user has added', () => {
  const mine = 'skill:added skill:just-added';
  expect(sectionsOf({ scope: 'favorites' })).toEqual([['customize.mySkills', mine, undefined]]);
  // 'ad' occurs in both ids. The title differs from the one above because a query takes the search
  // path, which names its sections differently.
  expect(sectionsOf({ scope: 'favorites', query: 'ad' })).toEqual([
    ['customize.scopeSkills', mine, undefined],
  ]);
});
