import { inlineCopy } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { getUiLanguage } from '@/i18n/translation';

/** What cards are called where their name stands for them: in excerpts and in shared pictures. */
export const CARD_NAMES = {
  deck: inlineCopy({ 'zh-CN': '演示文稿', 'zh-TW': '簡報', en: 'Slides' }),
  marketChart: inlineCopy({ 'zh-CN': '行情图', 'zh-TW': '行情圖', en: 'Market chart' }),
  chart: inlineCopy({ 'zh-CN': '图表', 'zh-TW': '圖表', en: 'Chart' }),
  map: inlineCopy({ 'zh-CN': '地图', 'zh-TW': '地圖', en: 'Map' }),
  app: inlineCopy({ 'zh-CN': '小应用', 'zh-TW': '小應用', en: 'App' }),
  skill: inlineCopy({ 'zh-CN': '技能', 'zh-TW': '技能', en: 'Skill' }),
  file: inlineCopy({ 'zh-CN': '文件', 'zh-TW': '檔案', en: 'File' }),
  place: inlineCopy({ 'zh-CN': '位置', 'zh-TW': '位置', en: 'Location' }),
  voice: inlineCopy({ 'zh-CN': '语音', 'zh-TW': '語音', en: 'Voice' }),
  event: inlineCopy({ 'zh-CN': '日程', 'zh-TW': '日程', en: 'Event' }),
  assistant: inlineCopy({ 'zh-CN': '助手', 'zh-TW': '助手', en: 'Assistant' }),
};
export type CardName = keyof typeof CARD_NAMES;

/** How a card stands in a one-line excerpt. The server always writes it in simplified Chinese. */
export const cardPlaceholder = (name: CardName, language: UiLanguage = 'zh-CN'): string =>
  `[${CARD_NAMES[name][copyLang(language)]}]`;

export function localizeSearchPlaceholders(text: string, language: UiLanguage = getUiLanguage()): string {
  if (language === 'zh-CN') return text;
  let localized = text;
  for (const name of Object.keys(CARD_NAMES) as CardName[]) {
    localized = localized.replaceAll(cardPlaceholder(name), cardPlaceholder(name, language));
  }
  return localized;
}
