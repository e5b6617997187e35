import { type InlineCopyTable, inlineCopy } from './inlineCopy';
import { copyLang } from './languages';
import { getUiLanguage, useUiLanguage } from './translation';

/** The texts of a table that lies beside its screen, in the current language. */
export function useCopy<Copy>(table: InlineCopyTable<Copy>): Copy {
  return inlineCopy(table)[copyLang(useUiLanguage())];
}

/** Outside of views. */
export const copyNow = <Copy>(table: InlineCopyTable<Copy>): Copy =>
  inlineCopy(table)[copyLang(getUiLanguage())];
