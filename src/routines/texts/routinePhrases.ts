import { isNotFound } from '@/api/request/apiError';
import { countedText } from '@/i18n/countedText';
import { inlineCopy } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { isRecord } from '@/lib/isRecord';

const copy = {
  en: {
    blocked: 'Could not check',
    limit: 'Your plan keeps up to {n} task{s} enabled',
    gone: 'This task was deleted elsewhere.',
    goneWhileWriting: 'This task was deleted elsewhere. Copy from here what you want to keep.',
  },
  'zh-CN': {
    blocked: '没查成',
    limit: '已启用 {n} 个，达到当前套餐上限',
    gone: '这个任务已在别处删除',
    goneWhileWriting: '这个任务已在别处删除。想保留的内容，请从这里复制',
  },
  'zh-TW': {
    blocked: '沒查成',
    limit: '已啟用 {n} 個，達到目前方案上限',
    gone: '這個任務已在別處刪除',
    goneWhileWriting: '這個任務已在別處刪除。想保留的內容，請從這裡複製',
  },
};

const phrases = (language: UiLanguage) => inlineCopy(copy)[copyLang(language)];

/** The result of a run that couldn't do its check. */
export const blockedWord = (language: UiLanguage) => phrases(language).blocked;

export const goneWhileWriting = (language: UiLanguage) => phrases(language).goneWhileWriting;

/**
 * Explains failures that a retry can't solve: the plan allows no more active routines, or the routine was
 * deleted. Returns "" for other failures.
 */
export function routineRefusalText(error: unknown, language: UiLanguage): string {
  if (isNotFound(error)) return phrases(language).gone;
  const body = isRecord(error) ? error.responseBody : null;
  const detail = isRecord(body) ? body.detail : body;
  const limit = typeof detail === 'string' && /^ROUTINE_LIMIT:(\d+)$/.exec(detail)?.[1];
  return limit ? countedText(phrases(language).limit, Number(limit)) : '';
}
