/*
 * Answers questions about skill records that lists and pickers ask: whether a skill is added,
 * which icon it gets and whether it fits a search. The functions only read the records. Matching
 * relies on folded texts that are memoized, so that typing doesn't fold each skill again.
 */
import type { Skill } from '@/api/endpoints/work/skills';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { foldText } from '@/lib/foldText';
import { memoize } from '@/lib/memoize';
import type { IconName } from '@/ui/icons/Ionicons';

export type { Skill };

/** Whether the skill is added to the account. `mine` marks skills that the user has created. */
export const isMySkill = ({ installed, favorited }: Pick<Skill, 'installed' | 'favorited'>): boolean =>
  installed === true || favorited === true;

/**
 * Keeps the first record of each id and the order: ids a, b, a give a, b. `add` returns the set,
 * which is truthy, so an unknown id passes the filter while being noted.
 */
export function eachSkillOnce(skills: readonly Skill[]): Skill[] {
  const known = new Set<string>();
  return skills.filter(({ id }) => !known.has(id) && known.add(id));
}

const OUTLINE_ICONS = [
  'sparkles',
  'easel',
  'document-text',
  'mic',
  'brush',
  'person',
  'search',
  'videocam',
  'pricetag',
  'mail',
  'bar-chart',
  'school',
  'airplane',
  'flash',
  'grid',
  'create',
  'images',
  'image',
  'git-branch',
  'text',
  'leaf',
  'calendar',
  'people',
  'receipt',
  'folder',
  'list',
  'color-palette',
  'bulb',
  'checkmark-done',
  'bug',
  'book',
  'megaphone',
  'globe',
  'trending-up',
  'calculator',
  'chatbubbles',
  'scan',
  'medkit',
  'game-controller',
  'flask',
  'business',
  'people-circle',
] as const;

/**
 * The entries after the spread are keys whose icon isn't simply the key plus '-outline'.
 */
const SKILL_ICONS: ReadonlyMap<string, IconName> = new Map<string, IconName>([
  ...OUTLINE_ICONS.map((key) => [key, `${key}-outline`] as const),
  ['logo-github', 'logo-github'],
  ['shield', 'shield-checkmark-outline'],
  ['code', 'code-slash-outline'],
]);

/**
 * Null, undefined and unknown keys get the flash icon.
 */
export const skillIcon = (key: string | null | undefined): IconName =>
  SKILL_ICONS.get(key ?? '') ?? 'flash-outline';

const searchTexts = memoize((skill: Skill) => ({
  names: [skill.slug, skill.name_zh, skill.name_en].map(foldText),
  descriptions: { zh: foldText(skill.description_zh), en: foldText(skill.description_en) },
}));

/** `foldedQuery` comes from `foldText`. Descriptions are searched only in the current language. */
export function skillMatches(skill: Skill, foldedQuery: string, language: UiLanguage): boolean {
  // A description missing in the current language is replaced by the other one, whereas names are
  // searched in both languages.
  const { names, descriptions } = searchTexts(skill);
  const { zh, en } = descriptions;
  return (
    (copyLang(language) === 'en' ? en || zh : zh || en).includes(foldedQuery) ||
    names.some((name) => name.includes(foldedQuery))
  );
}
