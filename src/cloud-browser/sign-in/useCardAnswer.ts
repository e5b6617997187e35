/*
 * Sends one of three answers to a request and reports the resulting status to `onAnswered`. All
 * three go through `send`, which runs inside `attempt`, the source of `busy` and `error`.
 */
import { useState } from 'react';
import { api } from '@/api/api';
import type { BrowserLoginAnswer } from '@/api/endpoints/devices/cloudBrowser';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { useAttempt } from '@/ui/controls/useAttempt';

/** `status` is the request's new status, such as "filled" or "expired". */
export type OnAnswered = (requestId: string, status: string, kind?: string | null) => void;

/**
 * Used if the server's answer names no status of its own.
 */
const STATUS_AFTER = { submit: 'filled', manual: 'manual', skip: 'skipped' } as const;
type CardAction = keyof typeof STATUS_AFTER;

/** Sends the user's answer. `clear` is called once it has arrived. */
export function useCardAnswer(card: BrowserLoginRequest, onAnswered: OnAnswered, clear = () => {}) {
  const { request_id, kind } = card;
  const { t } = useTranslation();
  const { busy, error, attempt } = useAttempt(() => t('errors.generic'));
  // Keeps its value after an attempt, so it is returned only while `busy` is true, to tell which
  // action is running.
  const [action, setAction] = useState<CardAction>('submit');
  const send = (next: CardAction, body: BrowserLoginAnswer) =>
    void attempt(async () => {
      setAction(next);
      const status = await api.answerBrowserLogin(request_id, body).then(
        (answer) => answer.status || STATUS_AFTER[next],
        (failure) => {
          // The request is no longer open, which settles it like an answer. Other failures are
          // thrown on to `attempt`.
          if (readFailure(failure).status === 409) return 'expired';
          throw failure;
        },
      );
      // Not reached after other failures, so the user's input is still there for another try.
      clear();
      onAnswered(request_id, status, kind);
    });
  return {
    busy: busy ? action : null,
    error,
    submit: (body: BrowserLoginAnswer) => send('submit', body),
    /** The user will go on in the web page itself. */
    continueInPage: () => send('manual', { action: 'manual' }),
    skip: () => send('skip', { action: 'skip' }),
  };
}
export type CardAnswer = ReturnType<typeof useCardAnswer>;
