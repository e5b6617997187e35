import { type InlineCopyTable, inlineCopy } from './inlineCopy';
import { copyLang } from './languages';
import { getUiLanguage, useUiLanguage } from './translation';

export function useCopy<Copy>(table: InlineCopyTable<Copy>): Copy {
  return inlineCopy(table)[copyLang(useUiLanguage())];
}

export const copyNow = <Copy>(table: InlineCopyTable<Copy>): Copy =>
  inlineCopy(table)[copyLang(getUiLanguage())];
