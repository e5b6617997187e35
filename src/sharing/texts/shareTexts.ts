import type { ContentLanguage } from '@/i18n/languages';
import { i18n } from '@/i18n/translation';
import { PANEL_COPY, type SharePanelTexts } from './panelCopy';
import { SHARE_VIEWER_COPY, type ShareViewerTexts } from './shareViewerCopy';

export function shareLang(language?: string | null): ContentLanguage {
  const tag = language || i18n.language;
  if (!/^zh/i.test(tag)) return 'en';
  return /TW|HK|MO|Hant/i.test(tag) ? 'zh-TW' : 'zh-CN';
}

export const shareViewerT = (language?: string | null): ShareViewerTexts =>
  SHARE_VIEWER_COPY[shareLang(language)];
export const sharePanelT = (language?: string | null): SharePanelTexts => PANEL_COPY[shareLang(language)];

/** Replaces "{name}" by values. Placeholders without a value stay. */
export const fmtShare = (
  text: string | null | undefined,
  values: Readonly<Record<string, unknown>> = {},
): string =>
  // All placeholders are replaced in one pass, so that braces inside a value stay.
  (text ?? '').replace(/\{(\w+)\}/g, (place, name: string) =>
    String((Object.hasOwn(values, name) ? values[name] : null) ?? place),
  );
