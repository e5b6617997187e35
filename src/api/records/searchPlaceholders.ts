import { copyLang, type UiLanguage } from '@/i18n/languages';
import { getUiLanguage } from '@/i18n/translation';

/** The service names the cards of a message in simplified Chinese when it shortens it to one line. */
const PLACEHOLDERS = {
  '[演示文稿]': { 'zh-TW': '[簡報]', en: '[Slides]' },
  '[行情图]': { 'zh-TW': '[行情圖]', en: '[Market chart]' },
  '[图表]': { 'zh-TW': '[圖表]', en: '[Chart]' },
  '[地图]': { 'zh-TW': '[地圖]', en: '[Map]' },
  '[小应用]': { 'zh-TW': '[小應用]', en: '[App]' },
  '[技能]': { 'zh-TW': '[技能]', en: '[Skill]' },
  '[文件]': { 'zh-TW': '[檔案]', en: '[File]' },
  '[位置]': { 'zh-TW': '[位置]', en: '[Location]' },
  '[语音]': { 'zh-TW': '[語音]', en: '[Voice]' },
};

export function localizeSearchPlaceholders(text: string, language: UiLanguage = getUiLanguage()): string {
  const spoken = copyLang(language);
  if (spoken === 'zh-CN') return text;
  let localized = text;
  for (const [placeholder, names] of Object.entries(PLACEHOLDERS)) {
    localized = localized.replaceAll(placeholder, names[spoken]);
  }
  return localized;
}
