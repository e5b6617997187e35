/*
 * Resets a forgotten password with a code sent by e-mail, then signs the user in. `sendCode` fixes
 * the address in `sentTo`, which comes from the awaited-code store and so can already be set when
 * the form opens; `reset` then submits address, code and new password. From that moment `sentTo`
 * overrides the typed address until `changeEmail` clears it.
 */
import { useState } from 'react';
import { api } from '@/api/api';
import { createSendOrFind } from '@/api/request/lostAnswers';
import { getUiLanguage, useTranslation } from '@/i18n/translation';
import { isUnanswered } from '@/lib/failure';
import { text } from '@/lib/readers';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useAuth } from '../AuthProvider';
import { friendlyAuthError } from '../authErrors';
import { forgetAwaitedCode, useAwaitedCode } from '../form/awaitedCode';
import { codeDigits } from '../form/codeDigits';
import { useCodeSending } from '../form/useCodeSending';
import { isValidEmail, MIN_PASSWORD, maskEmail } from '../signInRules';

/** After a lost response: if the server refuses the new password, the reset hasn't happened. */
const signInWithNewPassword = (email: string, password: string) =>
  api.login(email, password).catch((failure) => {
    // Without a response it is still open whether the reset happened, so this mustn't count as a
    // refusal.
    if (isUnanswered(failure)) throw failure;
    return null;
  });

export function usePasswordReset(initialEmail: string) {
  const { t } = useTranslation();
  const { refreshFromSession } = useAuth();
  const [typed, setTyped] = useState(initialEmail);
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  // A stored address is dropped if the form was opened for a different one. With no initial
  // address, the stored one is used.
  const [sentTo, setSentTo] = useAwaitedCode('reset', (storedEmail) =>
    initialEmail && storedEmail !== initialEmail.trim() ? undefined : text(storedEmail),
  );
  const email = sentTo ?? typed;
  const [wasJustSent, setWasJustSent] = useState(false);
  const codeSending = useCodeSending(email.trim());
  const { busy, error, setError, attempt, clearingError } = useAttempt();
  // Kept in state so that one sender lasts for the life of the form and can connect a retry with
  // the earlier request.
  const [sendOnce] = useState(createSendOrFind);

  async function sendCode() {
    if (!codeSending.maySend()) return;
    if (!isValidEmail(email)) return setError((t) => t('auth.errInvalidEmail'));
    setError(null);
    setWasJustSent(false);
    const outcome = await codeSending.send(() => api.sendVerificationCode(email.trim(), getUiLanguage()));
    if (outcome.status === 'failed') {
      return setError((t) => friendlyAuthError(outcome.failure, t('auth.sendCodeFailed')));
    }
    // Also reached when the outcome is 'too early': the form still moves on to the code, but
    // without claiming that a message was just sent.
    setSentTo(email.trim());
    if (outcome.status === 'sent') setWasJustSent(true);
  }

  function reset() {
    if (!email.trim() || !code || !password) return setError((t) => t('auth.fillEmailCodeNewPassword'));
    if (password.length < MIN_PASSWORD)
      return setError((t) => t('auth.newPasswordTooShort', { min: MIN_PASSWORD }));
    void attempt(
      async () => {
        // The key leaves out the code, so a retry with the same address and password counts as the
        // same reset even if the code was changed. The last function finds out by a login whether
        // a reset with a lost response took effect.
        await sendOnce(
          `${email.trim()} ${password}`,
          () => api.resetPassword(email.trim(), password, code),
          () => signInWithNewPassword(email.trim(), password),
        );
        // Runs only after a successful reset, so a failed one keeps the awaited code and the user
        // can try again.
        void forgetAwaitedCode();
        await refreshFromSession();
      },
      (failure, t) => friendlyAuthError(failure, t('auth.resetFailed')),
    );
  }

  return {
    email,
    setEmail: clearingError(setTyped),
    code,
    setCode: clearingError((text: string) => setCode(codeDigits(text))),
    password,
    setPassword: clearingError(setPassword),
    codeSent: sentTo !== null,
    sentNotice: wasJustSent ? t('auth.codeSentEmail', { to: maskEmail(email) }) : null,
    error,
    sending: codeSending.sending,
    secondsToResend: codeSending.secondsToResend,
    busy,
    sendCode,
    reset,
    changeEmail() {
      codeSending.endWait();
      // Copies the address into the field before `sentTo` is cleared. Otherwise a restored address
      // would vanish and the field would show the older typed text.
      setTyped(email);
      setSentTo(null);
      setCode('');
      setWasJustSent(false);
      setError(null);
    },
  };
}
