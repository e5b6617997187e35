import { useState } from 'react';
import { api } from '@/api/api';
import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { getUiLanguage, useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import type { Attempt } from '@/ui/controls/useAttempt';
import { useAuth } from '../AuthProvider';
import { authErrorCode, friendlyAuthError } from '../authErrors';
import { codeDigits } from '../form/codeDigits';
import { useCodeSending } from '../form/useCodeSending';
import { composeE164, typedUnsupported } from '../phone/phoneNumbers';
import { type CodeWay, rememberSignInVia, rememberSignupPhone } from '../rememberedSignIn';
import { isValidEmail, maskEmail } from '../signInRules';
import { loginCopy } from './loginCopy';
import type { ChosenSignInWays } from './useSignInWays';

/** Signing in, or up, with a code that goes to an address or a number. */
export function useCodeSignIn(ways: ChosenSignInWays, { attempt, setError }: Attempt) {
  const { t } = useTranslation();
  const copy = useCopy(loginCopy);
  const { signInWithEmailCode, signInWithPhone } = useAuth();
  const [typed, setTyped] = useState({ email: '', phone: '' });
  const [code, setCode] = useState('');
  const [notice, setNotice] = useState<string | null>(null);
  const [devCode, setDevCode] = useState<string | null>(null);

  const { way, region, closedDials, silentDials } = ways;
  const contact = way === 'email' ? typed.email.trim() : composeE164(region.dial, typed.phone);
  const codes = useCodeSending(contact);

  function switchTo(next: CodeWay, why: string | null = null) {
    ways.chooseWay(next);
    setCode('');
    setDevCode(null);
    setError(null);
    setNotice(why);
  }

  function takeFailure(error: unknown) {
    switch (authErrorCode(error)) {
      case 'sms_region_unavailable':
        // The number's own calling code isn't that of the region.
        if (typed.phone.trim().startsWith('+')) return switchTo('email', t('auth.errSmsRegion'));
        ways.noteRefusedDial(region.dial);
        return switchTo('email');
      case 'phone_not_registered':
        rememberSignupPhone({ cc: region.cc, value: typed.phone }).catch(() => {});
        return switchTo('email', t('auth.errPhoneNotRegistered'));
      default:
        return setError(friendlyAuthError(error, t('auth.sendCodeFailed')));
    }
  }

  const missingContact = way === 'email' ? copy.enterEmail : copy.enterPhone;

  async function sendCode() {
    if (!codes.maySend()) return;
    if (!contact) return setError(missingContact);
    if (way === 'email' && !isValidEmail(contact)) return setError(t('auth.errInvalidEmail'));
    if (way === 'phone' && typedUnsupported(typed.phone, closedDials)) {
      return switchTo('email', t('auth.errSmsRegion'));
    }
    setError(null);
    const request = way === 'email' ? api.sendVerificationCode : api.sendPhoneCode;
    const outcome = await codes.send(() => request(contact, getUiLanguage()));
    if (outcome.status === 'failed') return takeFailure(outcome.failure);
    if (outcome.status === 'early') return;
    setNotice(
      way === 'email' ? t('auth.codeSentEmail', { to: maskEmail(contact) }) : t('auth.codeSentPhone'),
    );
    const devCode = outcome.answer?.dev_code;
    if (devCode) {
      setCode(devCode);
      setDevCode(devCode);
    }
  }

  function signIn() {
    if (!contact) return setError(missingContact);
    if (!code) return setError(copy.enterCode);
    const enter = way === 'email' ? signInWithEmailCode : signInWithPhone;
    void attempt(
      async () => {
        await enter(contact, code);
        rememberSignInVia(way);
      },
      (error) => friendlyAuthError(error, t('auth.loginFailed')),
    );
  }

  const regionIsSilent = way === 'email' && silentDials.includes(region.dial);
  return {
    typed,
    type(text: string) {
      // What somebody types into must not be exchanged by what the start-up finds out later.
      ways.chooseWay(way);
      setTyped((before) => ({ ...before, [way]: text }));
    },
    code,
    typeCode: (text: string) => setCode(codeDigits(text)),
    notice: notice ?? (regionIsSilent ? t('auth.errSmsRegion') : null),
    devHint: devCode && fillPlaceholders(copy.devCode, [devCode]),
    sending: codes.sending,
    wait: codes.wait,
    sendCode,
    signIn,
    switchTo,
    /** Takes over what was typed as the account of a password sign-in. */
    startWith(next: CodeWay, text: string) {
      switchTo(next);
      setTyped((before) => ({ ...before, [next]: text.trim() }));
    },
    pickRegion(cc: string, dial: string) {
      ways.chooseRegion(cc);
      if (silentDials.includes(dial)) switchTo('email');
    },
  };
}

export type CodeSignIn = ReturnType<typeof useCodeSignIn>;
