import { inlineCopy } from '@/i18n/inlineCopy';
import { type ContentLanguage, copyLang, type UiLanguage } from '@/i18n/languages';

type Texts = Readonly<Record<ContentLanguage, string>>;

const IMPROVE_SOMEHOW: Texts = inlineCopy({
  en: 'Use the attached references to improve this app.',
  'zh-CN': '请使用我附加的资料继续完善这个应用。',
  'zh-TW': '請使用我附加的資料繼續完善這個應用程式。',
});

export const improveSomehow = (language: UiLanguage): string => IMPROVE_SOMEHOW[copyLang(language)];
