import { copyLang, toUiLanguage } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { COMMUNITY_TEXTS } from './communityTexts';

export type CommunityStrings = (typeof COMMUNITY_TEXTS)['en'];

export const communityStrings = (language: string): CommunityStrings =>
  COMMUNITY_TEXTS[copyLang(toUiLanguage(language || 'zh'))];

export const useCommunityStrings = (): CommunityStrings => communityStrings(useUiLanguage());

type Values = Readonly<Record<string, string | number | null | undefined>>;

/** Puts values into "{name}". One pass: braces in a value stay text. */
export const fill = (text: string, values: Values): string =>
  text.replace(/\{(\w+)\}/g, (_, name: string) =>
    Object.hasOwn(values, name) ? String(values[name] ?? '') : '',
  );
