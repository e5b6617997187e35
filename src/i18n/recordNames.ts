import { type ContentLanguage, copyLang, type UiLanguage } from './languages';

type Names = {
  readonly name_zh?: string | null;
  readonly name_tw?: string | null;
  readonly name_en?: string | null;
};

const CONNECTOR_NAMES: Readonly<Record<ContentLanguage, readonly (keyof Names)[]>> = {
  'zh-CN': ['name_zh', 'name_en', 'name_tw'],
  'zh-TW': ['name_tw', 'name_en', 'name_zh'],
  en: ['name_en', 'name_zh', 'name_tw'],
};

/** What a connector or an outside platform is called in a language; "" when it has no name. */
export function connectorName(record: Names | null | undefined, language: UiLanguage): string {
  const named = CONNECTOR_NAMES[copyLang(language)].find((key) => record?.[key]);
  return (named && record?.[named]) || '';
}

/** Skills have one Chinese name for both scripts. */
export function skillName(skill: Names, language: UiLanguage): string {
  const [first, second] =
    copyLang(language) === 'en' ? [skill.name_en, skill.name_zh] : [skill.name_zh, skill.name_en];
  return first || second || '';
}
