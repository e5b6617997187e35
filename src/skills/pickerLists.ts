import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import type { Skill, SkillList } from '@/api/endpoints/work/skills';
import type { UiLanguage } from '@/i18n/languages';
import { skillDescription, skillName } from '@/i18n/recordNames';
import type { TextKey } from '@/i18n/translation';
import { foldText } from '@/lib/foldText';
import {
  CATEGORY_ORDER,
  type ConnectorGroup,
  categoryLabelKey,
  GROUP_ORDER,
  groupOf,
} from './records/categories';
import { connectorIsMeant, connectorName, connectorTagline } from './records/connectorNames';
import { eachSkillOnce, isMySkill, skillMatches } from './records/skill';

export type PickerTab = { key: string; label: TextKey };

/** One card of a picker. */
export type PickerRow = { id: string; name: string; description: string } & (
  | { source: ConnectorPlatform; skill?: undefined }
  | { skill: Skill; source?: undefined }
);

const GROUP = 'group:';
const CATEGORY = 'cat:';

const GROUP_LABELS: Readonly<Record<ConnectorGroup, TextKey>> = {
  social: 'connectors.social',
  ecommerce: 'connectors.ecommerce',
  local: 'connectors.local',
  transport: 'connectors.transport',
  intl: 'connectors.intl',
  travel: 'connectors.travel',
  property: 'connectors.property',
  jobs: 'connectors.jobs',
  media: 'connectors.media',
  developer: 'connectors.developer',
  messaging: 'connectors.messaging',
  marketing: 'connectors.marketing',
  other: 'connectors.other',
};

/** Those that pass come first; each part keeps its order. */
const first = <T>(items: readonly T[], test: (item: T) => unknown) => [
  ...items.filter(test),
  ...items.filter((item) => !test(item)),
];

export function connectorPickerTabs(connectors: readonly ConnectorPlatform[]): PickerTab[] {
  const used = new Set(connectors.map(groupOf));
  return [
    { key: 'all', label: 'connectors.all' },
    ...(connectors.some(({ popular }) => popular)
      ? [{ key: 'popular', label: 'connectors.popular' } as const]
      : []),
    ...GROUP_ORDER.filter((group) => used.has(group)).map((group) => ({
      key: GROUP + group,
      label: GROUP_LABELS[group],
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
    if (foldText(search)) return connectorIsMeant(source, search, language);
    if (tab === 'popular') return source.popular;
    return !tab.startsWith(GROUP) || GROUP + groupOf(source) === tab;
  };
  return first(connectors.filter(isShown), ({ popular }) => popular).map((source) => ({
    id: source.id,
    name: connectorName(source, language),
    description: connectorTagline(source, language),
    source,
  }));
}

export function skillPickerTabs(
  skills: readonly Skill[],
  categories: NonNullable<SkillList['categories']> = [],
): PickerTab[] {
  const filled = new Set(categories.flatMap(({ key, count }) => ((count ?? 0) > 0 ? key : [])));
  return [
    ...(skills.some(isMySkill) ? [{ key: 'added', label: 'skills.added' } as const] : []),
    { key: 'all', label: 'composerPicker.featured' },
    ...CATEGORY_ORDER.filter((category) => filled.has(category)).map((category) => ({
      key: CATEGORY + category,
      label: categoryLabelKey(category),
    })),
  ];
}

/** "" for a tab that is no category. */
export const skillCategoryOfTab = (tab: string): string =>
  tab.startsWith(CATEGORY) ? tab.slice(CATEGORY.length) : '';

export type SkillAnswers = {
  /** The pages of the open category. */
  category?: readonly Skill[];
  /** What the server found for the text that stands there now. */
  found?: readonly Skill[];
  /** What it had found before: shown as long as it suits the new text. */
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
  const shown = query ? searched(skills, language, query, answers) : browsed(skills, tab, answers);
  return eachSkillOnce(shown).map((skill) => ({
    id: skill.id,
    name: skillName(skill, language),
    description: skillDescription(skill, language),
    skill,
  }));
}

function browsed(skills: readonly Skill[], tab: string, { category = [] }: SkillAnswers): readonly Skill[] {
  if (skillCategoryOfTab(tab)) return category;
  if (tab === 'added') return skills.filter(isMySkill);
  return first(
    skills.filter(({ mine }) => !mine),
    ({ curated }) => curated,
  );
}

function searched(
  skills: readonly Skill[],
  language: UiLanguage,
  query: string,
  { found = [], stale = [] }: SkillAnswers,
): Skill[] {
  const listed = new Map(skills.map((skill) => [skill.id, skill]));
  // The user's list knows whether a skill is added; the answer, which of its parts were meant.
  const hits = found.map((hit) => {
    const own = listed.get(hit.id);
    if (!own) return hit;
    return hit.matched?.length && !own.matched ? { ...own, matched: hit.matched } : own;
  });
  const others = [...skills, ...stale.filter(({ id }) => !listed.has(id))];
  return [...hits, ...others.filter((skill) => skillMatches(skill, query, language))];
}
