import { inlineFmt, inlineText } from '@/i18n/inlineCopy';
import { type ContentLanguage, copyLang, type UiLanguage } from '@/i18n/languages';
import { titleInMessage } from './appReference';

const IMPROVE: Readonly<Record<ContentLanguage, (title: string) => string>> = {
  en: (title) => inlineFmt('Improve {{0}}: ', [title || inlineText('this app')]),
  'zh-CN': (title) => `帮我改进《${title || '这个小应用'}》:`,
  'zh-TW': (title) => `幫我改進《${title || '這個小應用'}》：`,
};

/** For instance "Improve Shopping list: ", to which the user adds what to change. */
export const improveDraft = (title: string | null | undefined, language: UiLanguage): string =>
  IMPROVE[copyLang(language)](titleInMessage(title?.trim() ?? ''));
