import { useRef, useState } from 'react';
import { api } from '@/api/api';
import { getUiLanguage, useTranslation } from '@/i18n/translation';
import { useAuth } from '../AuthProvider';
import { authErrorCode, friendlyAuthError, retryAfterSeconds } from '../authErrors';
import { codeDigits } from '../form/codeDigits';
import { useResendCountdown } from '../form/useResendCountdown';
import { isValidEmail, MIN_PASSWORD, maskEmail } from '../signInRules';
import { useAttempt } from './useAttempt';

const RESEND_S = 60;

/** First a code to the address, then the code with a new password. The server signs the user in at the end. */
export function usePasswordReset(initialEmail: string) {
  const { t } = useTranslation();
  const { refreshFromSession } = useAuth();
  const [email, setEmail] = useState(initialEmail);
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  const [codeSent, setCodeSent] = useState(false);
  const [notice, setNotice] = useState<string | null>(null);
  const [sending, setSending] = useState(false);
  const sendingNow = useRef(false);
  const { seconds: wait, start: startWait } = useResendCountdown();
  const { busy, error, setError, attempt } = useAttempt();

  async function sendCode() {
    if (sendingNow.current || wait > 0) return;
    if (!isValidEmail(email)) return setError(t('auth.errInvalidEmail'));
    sendingNow.current = true;
    setSending(true);
    setError(null);
    setNotice(null);
    try {
      await api.sendVerificationCode(email.trim(), getUiLanguage());
      setCodeSent(true);
      setNotice(t('auth.codeSentEmail', { to: maskEmail(email) }));
      startWait(RESEND_S);
    } catch (failure) {
      if (authErrorCode(failure) === 'resend_wait') {
        // A code is on its way already: it can be entered.
        setCodeSent(true);
        startWait(retryAfterSeconds(failure));
      } else {
        setError(friendlyAuthError(failure, t('auth.sendCodeFailed')));
      }
    } finally {
      sendingNow.current = false;
      setSending(false);
    }
  }

  function reset() {
    if (!email.trim() || !code || !password) return setError(t('auth.fillEmailCodeNewPassword'));
    if (password.length < MIN_PASSWORD) return setError(t('auth.newPasswordTooShort', { min: MIN_PASSWORD }));
    void attempt(
      async () => {
        await api.resetPassword(email.trim(), password, code);
        await refreshFromSession();
      },
      (failure) => friendlyAuthError(failure, t('auth.resetFailed')),
    );
  }

  return {
    email,
    setEmail,
    code,
    setCode: (text: string) => setCode(codeDigits(text)),
    password,
    setPassword,
    codeSent,
    notice,
    error,
    sending,
    wait,
    busy,
    sendCode,
    reset,
    changeEmail() {
      startWait(0);
      setCodeSent(false);
      setCode('');
      setNotice(null);
      setError(null);
    },
  };
}
