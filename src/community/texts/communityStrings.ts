/*
 * Gives the community texts in the user's language and fills in their placeholders.
 */
import { copyLang, toUiLanguage } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { COMMUNITY_TEXTS } from './communityTexts';

export type CommunityStrings = (typeof COMMUNITY_TEXTS)['en'];

/**
 * An empty language counts as Chinese.
 */
export const communityStrings = (language: string): CommunityStrings =>
  COMMUNITY_TEXTS[copyLang(toUiLanguage(language || 'zh'))];

export const useCommunityStrings = (): CommunityStrings => communityStrings(useUiLanguage());

type Values = Readonly<Record<string, string | number | null | undefined>>;

/**
 * Works in a single pass, so braces inside an inserted value stay as they are. A placeholder
 * without a value becomes empty, and hasOwn keeps names such as "constructor" from finding
 * inherited members.
 */
export const fill = (text: string, values: Values): string =>
  text.replace(/\{(\w+)\}/g, (_, name: string) =>
    Object.hasOwn(values, name) ? String(values[name] ?? '') : '',
  );

/**
 * Zero takes the plural text.
 */
export const postCount = (count: number, { posts, postsOne }: CommunityStrings): string =>
  count === 1 ? postsOne : fill(posts, { n: count });

export function fileTypeLabel(type: string | null | undefined, strings: CommunityStrings): string {
  if (type === 'image') return strings.typeImage;
  if (type === 'video') return strings.typeVideo;
  return type === 'document' ? strings.typeDocument : strings.typeOther;
}
