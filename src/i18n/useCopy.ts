import { type InlineCopyTable, inlineCopy } from './inlineCopy';
import { copyLang } from './languages';
import { getUiLanguage, useUiLanguage } from './translation';

/** A screen's own texts in the current language. The view is drawn again when the language changes. */
export function useCopy<Copy>(table: InlineCopyTable<Copy>): Copy {
  return inlineCopy(table)[copyLang(useUiLanguage())];
}

/** Like `useCopy`, for code without a view. */
export const copyNow = <Copy>(table: InlineCopyTable<Copy>): Copy =>
  inlineCopy(table)[copyLang(getUiLanguage())];
