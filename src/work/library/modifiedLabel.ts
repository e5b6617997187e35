import { dateFormatter, MONTH_AND_DAY } from '@/i18n/dateFormatters';
import { inlineFmt } from '@/i18n/inlineCopy';
import type { UiLanguage } from '@/i18n/languages';
import { parseTs } from '@/lib/timestamps';

export function modifiedLabel(modified: string | null | undefined, language: UiLanguage): string {
  const time = parseTs(modified);
  const date = time && dateFormatter(language, MONTH_AND_DAY)?.format(time);
  if (!date) return '';
  return language.startsWith('zh') ? `${date}修改` : inlineFmt('Modified {{0}}', [date]);
}
