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

const historyErrorCode = (error: unknown) =>
  appSiteOn() && error instanceof ApiError ? (error.code ?? '') : '';

export function HistoryError() {
  const chat = useChat();
  const { t } = useTranslation();
  const error = chat.historyQuery.use((read) => read.error);
  const isReading = chat.historyQuery.use(({ isFetching }) => isFetching);
  const last = useRef(error);
  if (error) last.current = error;
  const code = historyErrorCode(last.current);
  const needsConsent = code === 'CROSS_SITE_CONSENT_REQUIRED';
  const isMissing = isNotFound(last.current);
  if (isMissing) {
    return (
      <LoadFailure
        text={t('errors.notFound')}
        label={t('messages.newTempChat')}
        onRetry={chat.surroundings.openNewChat}
      />
    );
  }
  // An error without a status means that the server couldn't be reached.
  const unread = readFailure(last.current).status ? 'chat.historyLoadFailed' : 'chat.historyUnavailable';
  const unavailable = UNREACHABLE.includes(code) ? 'settings.crossSiteUnavailable' : unread;
  return (
    <LoadFailure
      text={t(needsConsent ? 'settings.crossSiteNeeded' : unavailable)}
      label={t(needsConsent ? 'settings.crossSiteAgree' : 'common.retry')}
      retrying={isReading}
      onRetry={() => void (needsConsent ? allowCrossSite(chat, true) : rereadHistory(chat))}
    />
  );
}
