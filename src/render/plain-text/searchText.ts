import { cardPlaceholder, localizeSearchPlaceholders } from '@/api/records/cardNames';
import { shownFileName } from '@/files/shownFileName';
import type { UiLanguage } from '@/i18n/languages';
import { getUiLanguage } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';
import { oneLine } from '@/lib/oneLine';
import { cardKindOf, cardSignOf } from '@/render/markup/cardKinds';
import { isProductTag, jsonBody, replaceBlocks, type TagBlock } from '@/render/markup/replyMarkup';
import { plainText } from './plainText';

export function fileMarkerText(body: string | null, language: UiLanguage = getUiLanguage()): string {
  const build = jsonBody(body);
  if (build?.resourceType !== 'file') return '';
  const name = (isRecord(build.file) && build.file.name) || build.title;
  return withTitle(cardPlaceholder('file', language), name);
}

const withTitle = (placeholder: string, title: unknown) =>
  `${placeholder} ${typeof title === 'string' ? shownFileName(title) : ''}`.trim();

function blockText({ name, body }: TagBlock): string {
  const sign = cardSignOf(name);
  if (!sign) return '';
  const title = cardKindOf(name)?.titleOf?.(jsonBody(body) ?? {});
  return (name === 'qelbuild' && fileMarkerText(body)) || withTitle(cardPlaceholder(sign.name), title);
}

const typedText = (value: string) => replaceBlocks(value, isProductTag, { replace: blockText });

/** A message as search results show it: one line of words, with names such as "[Map]" for cards. */
export function cleanSearchText(value: unknown, variant: 'assistant' | 'user' = 'assistant'): string {
  if (typeof value !== 'string' || !value) return '';
  const words =
    variant === 'user'
      ? typedText(value)
      : plainText(value, { blockText, bullet: '', withImageNames: false });
  return localizeSearchPlaceholders(oneLine(words));
}
