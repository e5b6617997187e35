/*
 * Shows the row's own error message or, without one, the wording for its upper-case error kind,
 * with a general text to fall back on. A missing kind counts as 'reply'.
 */
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { userErrorMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';

/** Why a reply failed, in one line. */
export function ReplyError({ row: { errorKind = 'reply', errorMessage } }: { row: ChatRow }) {
  const { t } = useTranslation();
  const fallback = t(errorKind === 'network' ? 'chat.replyFailedNetwork' : 'chat.replyFailed');
  const text = errorMessage || userErrorMessage({ code: errorKind.toUpperCase() }, fallback);
  return <ErrorLine text={text} />;
}
