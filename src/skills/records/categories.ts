/*
 * Holds the categories of skills and the groups of connectors with their labels and, for
 * categories, colours. Each table is the one source of its type, its order and its lookups. Names
 * from outside are reduced to a known key, and to "other" if there is none, so that a lookup can't
 * miss.
 */
import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import type { Skill } from '@/api/endpoints/work/skills';
import type { TextKey } from '@/i18n/translation';

const OTHER_TONE = '#687076';

/**
 * The order of the keys is also the order of the tabs, so moving a line moves its tab. `satisfies`
 * checks the entries but keeps the exact keys, from which `SkillCategory` is made.
 */
const CATEGORIES = {
  slides: ['skills.catSlides', '#E8742A'],
  xhs: ['skills.catXhs', '#FF2442'],
  office: ['skills.catOffice', '#2B7CD3'],
  writing: ['skills.catWriting', '#6E56CF'],
  marketing: ['skills.catMarketing', '#E5484D'],
  finance: ['skills.catFinance', '#30A46C'],
  legal: ['skills.catLegal', '#9A6B2F'],
  medical: ['skills.catMedical', '#E54666'],
  research: ['skills.catResearch', '#0B84E5'],
  education: ['skills.catEducation', '#12A594'],
  hr: ['skills.catHr', '#D6409F'],
  estate: ['skills.catEstate', '#AD7F58'],
  media: ['skills.catMedia', '#E93D82'],
  design: ['skills.catDesign', '#8E4EC6'],
  productivity: ['skills.catProductivity', '#E09A12'],
  career: ['skills.catCareer', '#3E63DD'],
  coding: ['skills.catCoding', '#5B5BD6'],
  custom: ['skills.catCustom', OTHER_TONE],
  imported: ['skills.catImported', OTHER_TONE],
  other: ['skills.catOther', OTHER_TONE],
} as const satisfies Record<string, readonly [TextKey, string]>;

export type SkillCategory = keyof typeof CATEGORIES;

/**
 * With `in`, inherited names such as "constructor" would pass as categories.
 */
const isCategory = (value: string): value is SkillCategory => Object.hasOwn(CATEGORIES, value);

export const CATEGORY_ORDER: readonly SkillCategory[] = Object.keys(CATEGORIES).filter(isCategory);

const CATEGORY_ALIAS: ReadonlyMap<string, SkillCategory> = new Map([
  ['academic', 'research'],
  ['science', 'research'],
  ['content', 'writing'],
  ['sales', 'marketing'],
  ['meta', 'coding'],
  ['game', 'coding'],
  ['life', 'productivity'],
]);

export const categoryLabelKey = (category: string): TextKey =>
  CATEGORIES[isCategory(category) ? category : 'other'][0];

/**
 * The alias is tried first, then the name itself: "academic" gives "research", "legal" stays, and
 * null or an unknown name gives "other". Case matters here.
 */
export function categoryOf({ category }: Pick<Skill, 'category'>): SkillCategory {
  const name = CATEGORY_ALIAS.get(category ?? '') ?? category ?? '';
  return isCategory(name) ? name : 'other';
}

/**
 * Lower case comes first, so "Academic" also gets the tone of "research", "#0B84E5".
 */
export const skillTone = (category: string | null | undefined): string =>
  CATEGORIES[categoryOf({ category: category?.toLowerCase() })][1];

/**
 * Here too, the order of the keys sets that of the tabs.
 */
const GROUPS = {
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
} as const satisfies Record<string, TextKey>;

export type ConnectorGroup = keyof typeof GROUPS;

const isGroup = (value: string): value is ConnectorGroup => Object.hasOwn(GROUPS, value);

export const GROUP_ORDER: readonly ConnectorGroup[] = Object.keys(GROUPS).filter(isGroup);

export const groupLabelKey = (group: ConnectorGroup): TextKey => GROUPS[group];

/**
 * A missing, empty or unknown group becomes "other".
 */
export const groupOf = ({ group }: Pick<ConnectorPlatform, 'group'>): ConnectorGroup =>
  group && isGroup(group) ? group : 'other';
