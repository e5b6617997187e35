import { useState } from 'react';
import { api } from '@/api/api';
import { contactChange } from '@/api/endpoints/account/accountDetails';
import { createSendOrFind } from '@/api/request/lostAnswers';
import { balanceQuery } from '@/cache/account/balanceQuery';
import { queryClient } from '@/cache/queryClient';
import { useTranslation } from '@/i18n/translation';
import { record, text } from '@/lib/readers';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useHoldAppUpdates } from '@/ui/forms/useHoldAppUpdates';
import { forgetAwaitedCode, useAwaitedCode } from '../form/awaitedCode';
import { useResendCountdown } from '../form/useResendCountdown';
import { type CompletedChange, isComplete, undeliveredText } from './contactChange';
import { securityErrorText } from './securityErrors';
import type { ContactChange } from './securityRecords';

/** The server masks the contact in `change`, so the full contact is stored beside it. */
const readAwaited = record({ change: contactChange, contact: text });

type Options = {
  /** Each form has its own name, so that it restores only its own awaited code. */
  formName: string;
  onComplete: (change: CompletedChange) => Promise<void>;
  onUndelivered?: () => void;
};

export function useContactChange(ownerId: string, { formName, onComplete, onUndelivered }: Options) {
  const { t, i18n } = useTranslation();
  const { busy, error, setError, attempt, clearingError } = useAttempt((failure) =>
    securityErrorText(failure, t),
  );
  const resendWait = useResendCountdown();
  const [awaited, setAwaited] = useAwaitedCode(`${ownerId} ${formName}`, readAwaited);
  const pending = awaited?.change ?? null;
  const [code, setCode] = useState('');
  // An app update must not reload this page while the user reads the code in another app.
  useHoldAppUpdates(pending !== null);
  const opts = { ownerId };
  const [sendOnce] = useState(createSendOrFind<ContactChange>);

  /** After a lost response: returns the completed change if the account already has the new contact, else null. */
  const findCompletedChange = async (change: ContactChange): Promise<ContactChange | null> => {
    if (change.stage !== 'new') return null;
    const security = await api.getAccountSecurity(opts);
    const contact = change.kind === 'phone' ? security.phone : security.email;
    return contact?.toLowerCase() === (awaited?.contact ?? '').toLowerCase()
      ? { ...change, stage: 'complete', security }
      : null;
  };

  const forgetPending = () => {
    setAwaited(null);
    setCode('');
    resendWait.start(0);
  };

  const handleAnswer = async (answer: Promise<ContactChange>, contact = awaited?.contact ?? '') => {
    const change = await answer;
    if (isComplete(change)) {
      void forgetAwaitedCode();
      void queryClient.invalidateQueries({ queryKey: balanceQuery(ownerId).queryKey });
      await onComplete(change);
      return;
    }
    setAwaited({ change, contact });
    setCode('');
    resendWait.start(change.resend_after ?? 0);
    setError(undeliveredText(change, t) || null);
    if (change.delivery_error) onUndelivered?.();
  };

  return {
    pending,
    code,
    setCode: clearingError(setCode),
    busy,
    error,
    clearingError,
    attempt,
    secondsToResend: resendWait.seconds,
    forgetPending,
    /** `method`: how the user proves to own the account before a contact is replaced, such as "email". */
    start(kind: 'phone' | 'email', value: string, method: string = kind) {
      return attempt(() =>
        handleAnswer(api.startContactChange(kind, value, method, i18n.language, opts), value),
      );
    },
    /** Confirms with the typed code or, if there is one, with the password. */
    verify: (password = '') =>
      attempt(async () => {
        if (!pending) return;
        const codeToSend = password ? '' : code;
        await handleAnswer(
          sendOnce(
            `${pending.id} ${pending.stage}`,
            () => api.verifyContactChange(pending.id, codeToSend, password, i18n.language, opts),
            () => findCompletedChange(pending),
          ),
        );
      }),
    resend: () =>
      attempt(async () => {
        if (pending) await handleAnswer(api.resendContactChange(pending.id, i18n.language, opts));
      }),
    startOver() {
      forgetPending();
      setError(null);
    },
  };
}
