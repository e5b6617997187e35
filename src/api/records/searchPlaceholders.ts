/*
 * Replaces the server's placeholders in an excerpt by their names in the language of the
 * interface, which `copyLang` reduces to a key of the translations.
 */
import { inlineCopy } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { getUiLanguage } from '@/i18n/translation';

/** In one-line excerpts the server writes these placeholders for cards, always in simplified Chinese. */
const PLACEHOLDERS = {
  '[演示文稿]': inlineCopy({ 'zh-TW': '[簡報]', en: '[Slides]' }),
  '[行情图]': inlineCopy({ 'zh-TW': '[行情圖]', en: '[Market chart]' }),
  '[图表]': inlineCopy({ 'zh-TW': '[圖表]', en: '[Chart]' }),
  '[地图]': inlineCopy({ 'zh-TW': '[地圖]', en: '[Map]' }),
  '[小应用]': inlineCopy({ 'zh-TW': '[小應用]', en: '[App]' }),
  '[技能]': inlineCopy({ 'zh-TW': '[技能]', en: '[Skill]' }),
  '[文件]': inlineCopy({ 'zh-TW': '[檔案]', en: '[File]' }),
  '[位置]': inlineCopy({ 'zh-TW': '[位置]', en: '[Location]' }),
  '[语音]': inlineCopy({ 'zh-TW': '[語音]', en: '[Voice]' }),
};

export function localizeSearchPlaceholders(text: string, language: UiLanguage = getUiLanguage()): string {
  const spoken = copyLang(language);
  // The placeholders are already simplified Chinese, so nothing needs replacing.
  if (spoken === 'zh-CN') return text;
  let localized = text;
  for (const [placeholder, names] of Object.entries(PLACEHOLDERS)) {
    // An excerpt may hold the same placeholder twice. As a plain string its brackets are taken
    // literally; a pattern would read them as a character class.
    localized = localized.replaceAll(placeholder, names[spoken]);
  }
  return localized;
}
