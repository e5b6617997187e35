/*
 * Turns loaded skills and connectors and the chosen view into sections, and those into the flat
 * cells of a list. With a query the sections come from the search path, otherwise from the browse
 * path, and sections without rows are dropped at the end. The functions load nothing: search
 * results and the skills of a chosen category come in through `answers`. Entries are memoized by
 * record, so that an unchanged record can keep its entry from one run to the next.
 */
import type { UiLanguage } from '@/i18n/languages';
import type { TextKey } from '@/i18n/translation';
import { foldText } from '@/lib/foldText';
import { memoize } from '@/lib/memoize';
import { oneOf } from '@/lib/readers';
import { matchingFirst, type SkillAnswers, type SkillCounts, withListedState } from '@/skills/pickerLists';
import {
  CATEGORY_ORDER,
  type ConnectorGroup,
  categoryLabelKey,
  categoryOf,
  GROUP_ORDER,
  groupLabelKey,
  groupOf,
  type SkillCategory,
} from '@/skills/records/categories';
import { connectorMatches } from '@/skills/records/connectorNames';
import type { ConnectorPlatform } from '@/skills/records/connectorRecords';
import { eachSkillOnce, isMySkill, type Skill, skillMatches } from '@/skills/records/skill';

export const SCOPES = ['all', 'skills', 'connectors', 'favorites'] as const;
/** The tabs of the page. */
export type Scope = (typeof SCOPES)[number];

const readScope = oneOf(...SCOPES);
/**
 * Narrows an unchecked value to a tab: 'skills' comes back as it is, and a word outside SCOPES
 * gives null.
 */
export const asScope = (value: unknown): Scope | null => readScope(value) ?? null;

export type LibraryEntry =
  | { readonly kind: 'skill'; readonly item: Skill }
  | { readonly kind: 'connector'; readonly item: ConnectorPlatform };

/**
 * A new wrapper object on each run would make the memoized LibraryRow render again even for an
 * unchanged skill.
 */
const skillEntry = memoize((item: Skill): LibraryEntry => ({ kind: 'skill', item }));
const connectorEntry = memoize((item: ConnectorPlatform): LibraryEntry => ({ kind: 'connector', item }));

/**
 * The kind is part of the key because a skill and a connector with the same id can stand in one
 * list: 'skill:x' and 'connector:x'.
 */
export const keyOf = ({ kind, item }: LibraryEntry): string => `${kind}:${item.id}`;

/** Where "See all" leads. */
export type ViewChange = { scope: Scope; category?: SkillCategory };

export type LibrarySection = {
  key: string;
  /**
   * Left out when the section is the only one in its view; `catalogueCells` then adds no heading.
   */
  title?: TextKey;
  rows: readonly LibraryEntry[];
  more?: { count: number; viewChange: ViewChange };
};

type Catalogue = {
  skills: readonly Skill[];
  counts: SkillCounts;
  connectors: readonly ConnectorPlatform[];
  /** Skills that weren't added when the list was opened. They keep their place when the user adds them. */
  notAdded: ReadonlySet<string>;
  /** Loaded for the chosen category or the search text. */
  answers: SkillAnswers;
};

export type CatalogueView = {
  scope: Scope;
  /**
   * Read only on the skills tab, as `group` is only on the connectors tab; a search ignores both.
   */
  category: SkillCategory | 'all';
  group: ConnectorGroup | 'all';
  query: string;
  language: UiLanguage;
};

const PREVIEWED_CONNECTORS = 8;

export function catalogueSections(catalogue: Catalogue, view: CatalogueView): LibrarySection[] {
  // The folded text decides, so a query that folds to nothing is treated as browsing.
  const sections = foldText(view.query) ? searchSections(catalogue, view) : browseSections(catalogue, view);
  return sections.filter(({ rows }) => rows.length > 0);
}

/**
 * A tab with a single kind returns one untitled section. The other two tabs share the titled pair,
 * and for favorites the connectors are empty, so that section is dropped later.
 */
function searchSections(catalogue: Catalogue, { scope, query, language }: CatalogueView): LibrarySection[] {
  const connectors =
    scope === 'favorites' ? [] : catalogue.connectors.filter((one) => connectorMatches(one, query));
  const skills = searchSkills(catalogue, scope, query, language);
  if (scope === 'skills') return [{ key: 'found', rows: skills.map(skillEntry) }];
  if (scope === 'connectors') return [{ key: 'found', rows: connectors.map(connectorEntry) }];
  return [
    { key: 'connectors', title: 'customize.scopeConnectors', rows: connectors.map(connectorEntry) },
    { key: 'skills', title: 'customize.scopeSkills', rows: skills.map(skillEntry) },
  ];
}

/**
 * The array itself is the memo's key, so the map is built again only for a new array. Changing a
 * list in place would leave an outdated map.
 */
const byId = memoize((skills: readonly Skill[]) => new Map(skills.map((skill) => [skill.id, skill])));

/**
 * The server's results needn't contain the text themselves: it also finds repositories by the skills in them.
 * Until they arrive, those for the previous text (`stale`) are shown as far as they match the new one.
 */
function searchSkills(catalogue: Catalogue, scope: Scope, query: string, language: UiLanguage): Skill[] {
  const foldedQuery = foldText(query);
  const matches = (skill: Skill) => skillMatches(skill, foldedQuery, language);
  const { skills, answers } = catalogue;
  // Favorites are searched in the listed skills alone, without the server's results.
  if (scope === 'favorites') return skills.filter((skill) => isMySkill(skill) && matches(skill));
  const { found = [], stale = [] } = answers;
  const listedById = byId(skills);
  const foundById = byId(found);
  // Listed skills keep their place, so only the others are appended. With a and b listed, b and c
  // found, and c and d stale, this gives c, c, d, and the row order becomes a, b, c, d. Then b and
  // c stay because they were found, while a and d must match the text.
  const unlisted = [...found, ...stale].filter(({ id }) => !listedById.has(id));
  return [...skills, ...eachSkillOnce(unlisted)]
    .filter((skill) => foundById.has(skill.id) || matches(skill))
    .map((skill) => withListedState(foundById.get(skill.id) ?? skill, listedById));
}

function browseSections(catalogue: Catalogue, { scope, category, group }: CatalogueView): LibrarySection[] {
  const { skills, notAdded, connectors, answers } = catalogue;
  if (scope === 'connectors') {
    // With 'all', each group gets a titled section in the fixed order. A single chosen group needs
    // no title.
    const groups = group === 'all' ? GROUP_ORDER : [group];
    return groups.map((key) => ({
      key,
      title: group === 'all' ? groupLabelKey(key) : undefined,
      rows: connectors.filter((connector) => groupOf(connector) === key).map(connectorEntry),
    }));
  }
  // One category shows the server's answer, not the listed skills. Until it arrives there are no
  // rows, so the section is dropped and the list is empty.
  if (scope === 'skills' && category !== 'all')
    return [{ key: category, rows: eachSkillOnce(answers.category ?? []).map(skillEntry) }];

  // Outside favorites, a skill in `notAdded` is held back here and stays in its category, so its
  // row doesn't jump away when the user adds it.
  const addedSkills = skills.filter(
    (skill) => isMySkill(skill) && (scope === 'favorites' || !notAdded.has(skill.id)),
  );
  const mySkills = { key: 'mine', title: 'customize.mySkills', rows: addedSkills.map(skillEntry) } as const;
  if (scope === 'favorites') return [mySkills];
  return [
    mySkills,
    ...(scope === 'all' ? [connectorsPreview(connectors)] : []),
    ...librarySections(catalogue),
  ];
}

/**
 * Popular connectors move to the front before the cut, or one far down the list would be lost.
 * Nine connectors give eight rows and a link with the count 9; eight give no link.
 */
const connectorsPreview = (connectors: readonly ConnectorPlatform[]): LibrarySection => ({
  key: 'connectors',
  title: 'customize.scopeConnectors',
  rows: matchingFirst(connectors, ({ popular }) => popular)
    .slice(0, PREVIEWED_CONNECTORS)
    .map(connectorEntry),
  more:
    connectors.length > PREVIEWED_CONNECTORS
      ? { count: connectors.length, viewChange: { scope: 'connectors' } }
      : undefined,
});

function librarySections({ skills, counts, notAdded }: Catalogue): LibrarySection[] {
  const countByCategory = new Map(counts.map(({ key, count }) => [key, count ?? 0]));
  // A Map iterates in insertion order, so filling it from CATEGORY_ORDER up front fixes the order
  // of the sections, whatever order the skills come in.
  const rows = new Map<SkillCategory, Skill[]>(CATEGORY_ORDER.map((category) => [category, []]));
  for (const skill of skills) {
    // The exact opposite of the filter for 'mine' in `browseSections`, so no skill appears in both
    // places. A category outside CATEGORY_ORDER has no list, and `?.` passes over its skills.
    if (!isMySkill(skill) || notAdded.has(skill.id)) rows.get(categoryOf(skill))?.push(skill);
  }
  // `sort` works in place, which is fine because these arrays were created above and aren't the
  // caller's. Missing stars count as 0, and equal ones keep their order.
  return [...rows].map(([category, categorySkills]) => {
    // The server's total for the category. 40 against 3 listed rows gives a link with 40; a
    // missing total counts as 0 and gives none.
    const count = countByCategory.get(category) ?? 0;
    return {
      key: category,
      title: categoryLabelKey(category),
      rows: categorySkills.sort((one, other) => (other.stars ?? 0) - (one.stars ?? 0)).map(skillEntry),
      more: count > categorySkills.length ? { count, viewChange: { scope: 'skills', category } } : undefined,
    };
  });
}

/**
 * The two forms have no `kind`; SkillsScreen tells them apart by checking whether `entry` is in
 * the cell.
 */
export type CatalogueCell =
  | { readonly key: string; readonly heading: LibrarySection }
  | { readonly key: string; readonly entry: LibraryEntry };

/**
 * Heading keys begin with 'title:', so they can't collide with the 'skill:' and 'connector:' keys
 * of the rows.
 */
export const catalogueCells = (sections: readonly LibrarySection[]): CatalogueCell[] =>
  sections.flatMap((section) => [
    ...(section.title ? [{ key: `title:${section.key}`, heading: section }] : []),
    ...section.rows.map((entry) => ({ key: keyOf(entry), entry })),
  ]);
