import { useState } from 'react';
import { api } from '@/api/api';
import { getUiLanguage, useTranslation } from '@/i18n/translation';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useAuth } from '../AuthProvider';
import { friendlyAuthError } from '../authErrors';
import { codeDigits } from '../form/codeDigits';
import { useCodeSending } from '../form/useCodeSending';
import { isValidEmail, MIN_PASSWORD, maskEmail } from '../signInRules';

/** First a code to the address, then the code with a new password. The server signs the user in at the end. */
export function usePasswordReset(initialEmail: string) {
  const { t } = useTranslation();
  const { refreshFromSession } = useAuth();
  const [email, setEmail] = useState(initialEmail);
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  const [codeSent, setCodeSent] = useState(false);
  const [notice, setNotice] = useState<string | null>(null);
  const codes = useCodeSending(email.trim());
  const { busy, error, setError, attempt } = useAttempt();

  async function sendCode() {
    if (!codes.maySend()) return;
    if (!isValidEmail(email)) return setError(t('auth.errInvalidEmail'));
    setError(null);
    setNotice(null);
    const outcome = await codes.send(() => api.sendVerificationCode(email.trim(), getUiLanguage()));
    if (outcome.status === 'failed') {
      return setError(friendlyAuthError(outcome.failure, t('auth.sendCodeFailed')));
    }
    setCodeSent(true);
    if (outcome.status === 'sent') setNotice(t('auth.codeSentEmail', { to: maskEmail(email) }));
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
    sending: codes.sending,
    wait: codes.wait,
    busy,
    sendCode,
    reset,
    changeEmail() {
      codes.forgetWait();
      setCodeSent(false);
      setCode('');
      setNotice(null);
      setError(null);
    },
  };
}
