import { type InlineCopyTable, inlineCopy } from './inlineCopy';
import { copyLang } from './languages';
import { getUiLanguage, useUiLanguage } from './translation';

/** A screen's own texts in the language of the interface; draws the screen anew when that changes. */
export function useCopy<Copy>(table: InlineCopyTable<Copy>): Copy {
  return inlineCopy(table)[copyLang(useUiLanguage())];
}

/** The same for code without a view, in the language of this moment. */
export const copyNow = <Copy>(table: InlineCopyTable<Copy>): Copy =>
  inlineCopy(table)[copyLang(getUiLanguage())];
