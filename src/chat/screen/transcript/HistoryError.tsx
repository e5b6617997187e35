/*
 * Stands in for a history that couldn't be read. It turns the last error into a text and one
 * button: to open a new chat if this one doesn't exist, to agree to cross-site access if that is
 * needed, or else to read again.
 */
import { useRef } from 'react';
import { appSiteOn } from '@/api/origins/networkHints';
import { ApiError, isNotFound } from '@/api/request/apiError';
import { allowCrossSite } from '@/chat/conversation/sharedChatActions';
import { rereadHistory } from '@/chat/history/historyPages';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { LoadFailure } from '@/ui/pages/LoadFailure';

const UNREACHABLE = ['REMOTE_SITE_UNAVAILABLE', 'ACCOUNT_SITE_UNREACHABLE'];

/**
 * Gives an empty string when there is no code to go by, which matches none of the special cases
 * below.
 */
const historyErrorCode = (error: unknown) =>
  appSiteOn() && error instanceof ApiError ? (error.code ?? '') : '';

export function HistoryError() {
  const chat = useChat();
  const { t } = useTranslation();
  const error = chat.historyQuery.use((read) => read.error);
  const isReading = chat.historyQuery.use(({ isFetching }) => isFetching);
  // A retry clears the error, but its text stays on screen until there is an answer.
  const lastError = useRef(error);
  // A ref rather than state, as it is set during render and mustn't cause another one.
  if (error) lastError.current = error;
  const code = historyErrorCode(lastError.current);
  const needsConsent = code === 'CROSS_SITE_CONSENT_REQUIRED';
  const isMissing = isNotFound(lastError.current);
  // Reading again wouldn't bring back a chat that isn't there.
  if (isMissing) {
    return (
      <LoadFailure
        text={t('errors.notFound')}
        retryLabel={t('messages.newTempChat')}
        onRetry={chat.surroundings.openNewChat}
      />
    );
  }
  // An error without a status means that the server couldn't be reached.
  const loadFailure = readFailure(lastError.current).status
    ? 'chat.historyLoadFailed'
    : 'chat.historyUnavailable';
  // Consent goes before this text. An error with status 500 and no code ends at
  // "chat.historyLoadFailed".
  const failureText = UNREACHABLE.includes(code) ? 'settings.crossSiteUnavailable' : loadFailure;
  return (
    <LoadFailure
      text={t(needsConsent ? 'settings.crossSiteNeeded' : failureText)}
      retryLabel={t(needsConsent ? 'settings.crossSiteAgree' : 'common.retry')}
      retrying={isReading}
      onRetry={() => void (needsConsent ? allowCrossSite(chat, 'reading') : rereadHistory(chat))}
    />
  );
}
