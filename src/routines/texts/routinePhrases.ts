import { countedText } from '@/i18n/countedText';
import { inlineCopy } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { isRecord } from '@/lib/isRecord';

const copy = {
  en: { blocked: 'Could not check', limit: 'Your plan keeps up to {n} task{s} enabled' },
  'zh-CN': { blocked: '没查成', limit: '已启用 {n} 个，达到当前套餐上限' },
  'zh-TW': { blocked: '沒查成', limit: '已啟用 {n} 個，達到目前方案上限' },
};

const phrases = (language: UiLanguage) => inlineCopy(copy)[copyLang(language)];

/** What a run says that could not do its check. */
export const blockedWord = (language: UiLanguage) => phrases(language).blocked;

/** The words for a refusal because the plan allows no more active routines; "" for other failures. */
export function routineLimitText(error: unknown, language: UiLanguage): string {
  const body = isRecord(error) ? error.responseBody : null;
  const detail = isRecord(body) ? body.detail : body;
  const limit = typeof detail === 'string' && /^ROUTINE_LIMIT:(\d+)$/.exec(detail)?.[1];
  return limit ? countedText(phrases(language).limit, Number(limit)) : '';
}
