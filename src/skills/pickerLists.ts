/*
 * Turns connectors, skills and the server's answers into the tabs and rows of two pickers. The key
 * of a tab links both steps: it carries a group or category behind a prefix, and the rows are
 * chosen by reading it back. Typed text takes precedence over the tab. Nothing is kept between
 * calls, and the lists passed in stay unchanged.
 */
import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import type { Skill, SkillList } from '@/api/endpoints/work/skills';
import { skillDescription, skillName } from '@/i18n/catalogNames';
import type { UiLanguage } from '@/i18n/languages';
import type { TextKey } from '@/i18n/translation';
import { foldText } from '@/lib/foldText';
import {
  CATEGORY_ORDER,
  categoryLabelKey,
  GROUP_ORDER,
  groupLabelKey,
  groupOf,
  type SkillCategory,
} from './records/categories';
import { connectorName, connectorTagline, connectorTextMatches } from './records/connectorNames';
import { eachSkillOnce, isMySkill, skillMatches } from './records/skill';

export type SkillCounts = NonNullable<SkillList['categories']>;

export type PickerTab<Key extends string = string> = { key: Key; label: TextKey };

/**
 * Exactly one of `source` and `skill` is set, so checking either one tells the two kinds of row
 * apart.
 */
export type PickerRow = { id: string; name: string; description: string } & (
  | { source: ConnectorPlatform; skill?: undefined }
  | { skill: Skill; source?: undefined }
);

const GROUP_PREFIX = 'group:';
const CATEGORY_PREFIX = 'cat:';

/** Keeps the order otherwise. */
export const matchingFirst = <T>(items: readonly T[], test: (item: T) => unknown) => [
  ...items.filter(test),
  ...items.filter((item) => !test(item)),
];

/**
 * Unknown groups count as "other" in `groupOf`, so each connector belongs to one of the tabs.
 */
export function groupsInUse(connectors: readonly ConnectorPlatform[]) {
  const used = new Set(connectors.map(groupOf));
  return GROUP_ORDER.filter((group) => used.has(group));
}

export function nonEmptyCategories(categories: SkillCounts): SkillCategory[] {
  // A missing count is taken as 0. Keys that aren't in `CATEGORY_ORDER` are lost in the next step,
  // which also sets the order.
  const filled = new Set(categories.flatMap(({ key, count }) => ((count ?? 0) > 0 ? key : [])));
  return CATEGORY_ORDER.filter((category) => filled.has(category));
}

export function connectorPickerTabs(connectors: readonly ConnectorPlatform[]): PickerTab[] {
  return [
    { key: 'all', label: 'connectors.all' },
    ...(connectors.some(({ popular }) => popular)
      ? [{ key: 'popular', label: 'connectors.popular' } as const]
      : []),
    ...groupsInUse(connectors).map((group) => ({
      key: GROUP_PREFIX + group,
      label: groupLabelKey(group),
    })),
  ];
}

export function connectorPickerRows(
  connectors: readonly ConnectorPlatform[],
  language: UiLanguage,
  search = '',
  tab = 'all',
): PickerRow[] {
  const isShown = (source: ConnectorPlatform) => {
    // A search covers the connectors of all tabs. Text that folds to nothing isn't a search.
    if (foldText(search)) return connectorTextMatches(source, search, language);
    if (tab === 'popular') return source.popular;
    // Keys without the prefix, such as "all", let every connector through.
    return !tab.startsWith(GROUP_PREFIX) || GROUP_PREFIX + groupOf(source) === tab;
  };
  return matchingFirst(connectors.filter(isShown), ({ popular }) => popular).map((source) => ({
    id: source.id,
    name: connectorName(source, language),
    description: connectorTagline(source, language),
    source,
  }));
}

export function skillPickerTabs(skills: readonly Skill[], categories: SkillCounts = []): PickerTab[] {
  return [
    ...(skills.some(isMySkill) ? [{ key: 'added', label: 'skills.addedTab' } as const] : []),
    { key: 'all', label: 'composerPicker.featured' },
    ...nonEmptyCategories(categories).map((category) => ({
      key: CATEGORY_PREFIX + category,
      label: categoryLabelKey(category),
    })),
  ];
}

export const skillCategoryOfTab = (tab: string): string =>
  tab.startsWith(CATEGORY_PREFIX) ? tab.slice(CATEGORY_PREFIX.length) : '';

/** What the server has sent for the chosen category, or for the search text. */
export type SkillAnswers = {
  /**
   * Used only on the tab of a category, where it replaces the user's list.
   */
  category?: readonly Skill[];
  /** Results for the current text. */
  found?: readonly Skill[];
  /** Results for the previous text, shown as long as they match the new text. */
  stale?: readonly Skill[];
};

export function skillPickerRows(
  skills: readonly Skill[],
  language: UiLanguage,
  search = '',
  tab = 'all',
  answers: SkillAnswers = {},
): PickerRow[] {
  const query = foldText(search);
  const matches = query ? searchSkills(skills, language, query, answers) : browseSkills(skills, tab, answers);
  // Duplicates are removed after merging, because pages of a category may overlap and a found
  // skill may also be in the user's list.
  return eachSkillOnce(matches).map((skill) => ({
    id: skill.id,
    name: skillName(skill, language),
    description: skillDescription(skill, language),
    skill,
  }));
}

function browseSkills(
  skills: readonly Skill[],
  tab: string,
  { category = [] }: SkillAnswers,
): readonly Skill[] {
  // Until the answer is there, `category` is empty and so are the rows; featured skills don't fill
  // the gap.
  if (skillCategoryOfTab(tab)) return category;
  if (tab === 'added') return skills.filter(isMySkill);
  // The tab "all" is labelled "Featured", so it leaves out what the user has created.
  return matchingFirst(
    skills.filter(({ mine }) => !mine),
    ({ curated }) => curated,
  );
}

/**
 * Combines two records of a skill: the user's list knows whether the skill is added, the search result which
 * of its parts match.
 */
export function withListedState(searchResult: Skill, listed: ReadonlyMap<string, Skill>): Skill {
  const listedSkill = listed.get(searchResult.id);
  if (!listedSkill) return searchResult;
  // The listed record wins as a whole. Only `matched` is taken over, and only if it has entries
  // and the listed record has no such field of its own.
  return searchResult.matched?.length && !listedSkill.matched
    ? { ...listedSkill, matched: searchResult.matched }
    : listedSkill;
}

function searchSkills(
  skills: readonly Skill[],
  language: UiLanguage,
  query: string,
  { found = [], stale = [] }: SkillAnswers,
): Skill[] {
  const listed = new Map(skills.map((skill) => [skill.id, skill]));
  const searchResults = found.map((hit) => withListedState(hit, listed));
  // Earlier results that are also in the user's list are left out, so that the listed record with
  // its current state is used.
  const others = [...skills, ...stale.filter(({ id }) => !listed.has(id))];
  return [...searchResults, ...others.filter((skill) => skillMatches(skill, query, language))];
}
