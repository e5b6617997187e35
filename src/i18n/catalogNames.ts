/*
 * Picks the texts of connectors and skills from records with one field per language. Connectors
 * fall back through three fields, whereas for skills only the Chinese and English ones are read.
 * An empty string counts as missing, and the result is empty if no text is left.
 */
import { joinNames } from './joinNames';
import { type ContentLanguage, copyLang, type UiLanguage } from './languages';
import type { Translate } from './translation';

type Text = string | null;

type Names = { readonly name_zh?: Text; readonly name_tw?: Text; readonly name_en?: Text };
type Taglines = { readonly tagline_zh?: Text; readonly tagline_tw?: Text; readonly tagline_en?: Text };

/** The text in the user's language, or in another one if the server has none. */
function firstInLanguage(language: UiLanguage, zh?: Text, tw?: Text, en?: Text): string {
  // For zh-TW, English comes before simplified Chinese: with only `zh` and `en` set, the result is
  // `en`.
  const order: Readonly<Record<ContentLanguage, readonly (Text | undefined)[]>> = {
    'zh-CN': [zh, en, tw],
    'zh-TW': [tw, en, zh],
    en: [en, zh, tw],
  };
  return order[copyLang(language)].find(Boolean) ?? '';
}

export const connectorName = (record: Names | null | undefined, language: UiLanguage): string =>
  firstInLanguage(language, record?.name_zh, record?.name_tw, record?.name_en);

export const connectorTagline = (record: Taglines | null | undefined, language: UiLanguage): string =>
  firstInLanguage(language, record?.tagline_zh, record?.tagline_tw, record?.tagline_en);

/**
 * Both Chinese variants read `zh`. `||` instead of `??` lets an empty text fall back too: in
 * English, an `en` of '' gives `zh`.
 */
const chineseOrEnglish = (language: UiLanguage, zh?: Text, en?: Text): string =>
  (copyLang(language) === 'en' ? en || zh : zh || en) || '';

export const skillName = (skill: Names, language: UiLanguage): string =>
  chineseOrEnglish(language, skill.name_zh, skill.name_en);

type Descriptions = { readonly description_zh?: Text; readonly description_en?: Text };

export const skillDescription = (skill: Descriptions, language: UiLanguage): string =>
  chineseOrEnglish(language, skill.description_zh, skill.description_en);

/** Names the skills of a repository that match a search. */
export function matchedSkillsText(
  matchedSkills: readonly Names[] | null | undefined,
  t: Translate,
  language: UiLanguage,
): string {
  // Skills without a name would leave gaps in the joined list. If none has a name, the whole
  // sentence is omitted.
  const names = (matchedSkills ?? []).map((skill) => skillName(skill, language)).filter(Boolean);
  return names.length ? t('skills.matched', { names: joinNames(names, language) }) : '';
}
