import { useRef, useState } from 'react';
import { api } from '@/api/api';
import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { getUiLanguage, type TextKey, useTranslation } from '@/i18n/translation';
import { copyNow, useCopy } from '@/i18n/useCopy';
import { isUnanswered } from '@/lib/failure';
import type { Attempt } from '@/ui/controls/useAttempt';
import { useAuth } from '../AuthProvider';
import { authErrorCode, friendlyAuthError } from '../authErrors';
import { codeDigits } from '../form/codeDigits';
import { useCodeSending } from '../form/useCodeSending';
import { composeE164, hasCallingCode, typedUnsupported } from '../phone/phoneNumbers';
import { type CodeWay, rememberSignInVia, rememberSignupPhone, type TypedSignIn } from '../rememberedSignIn';
import { isValidEmail, maskEmail } from '../signInRules';
import { loginCopy } from './loginCopy';
import type { ChosenSignInWays } from './useSignInWays';

/** `sentTo` is the contact that got a code; the notice disappears when the user edits the contact. */
type Notice = { text: TextKey; sentTo?: string };

const REFUSED_CODE = ['code_incorrect', 'code_missing', 'code_expired'];

export function useCodeSignIn(
  ways: ChosenSignInWays,
  { attempt, setError, clearingError }: Attempt,
  before: TypedSignIn | null,
) {
  const { t } = useTranslation();
  const copy = useCopy(loginCopy);
  const { signInWithEmailCode, signInWithPhone } = useAuth();
  const [typed, setTyped] = useState({ email: before?.email ?? '', phone: before?.phone ?? '' });
  const [code, setCode] = useState('');
  const [notice, setNotice] = useState<Notice | null>(null);
  const [devCode, setDevCode] = useState<string | null>(null);
  /**
   * Contact and code of the last request that got no response. If the server refuses them on the next try,
   * the first request has already used up the code.
   */
  const unanswered = useRef<string>(undefined);

  const { way, region, closedDials, smsUnavailableDials } = ways;
  const contact = way === 'email' ? typed.email.trim() : composeE164(region.dial, typed.phone);
  const codes = useCodeSending(contact);

  function switchTo(next: CodeWay, why: TextKey | null = null) {
    ways.chooseWay(next);
    setCode('');
    setDevCode(null);
    setError(null);
    setNotice(why && { text: why });
  }

  function takeFailure(error: unknown) {
    switch (authErrorCode(error)) {
      case 'sms_region_unavailable':
        // The refusal concerns the typed calling code, not the selected region.
        if (hasCallingCode(typed.phone)) return switchTo('email', 'auth.errSmsRegion');
        ways.noteRefusedDial(region.dial);
        return switchTo('email');
      case 'phone_not_registered':
        rememberSignupPhone({ cc: region.cc, value: typed.phone.trim() }).catch(() => {});
        return switchTo('email', 'auth.errPhoneNotRegistered');
      default:
        return setError((t) => friendlyAuthError(error, t('auth.sendCodeFailed')));
    }
  }

  const missingContact = () => copyNow(loginCopy)[way === 'email' ? 'enterEmail' : 'enterPhone'];

  async function sendCode() {
    if (!codes.maySend()) return;
    if (!contact) return setError(missingContact);
    if (way === 'email' && !isValidEmail(contact)) return setError((t) => t('auth.errInvalidEmail'));
    if (way === 'phone' && typedUnsupported(typed.phone, closedDials)) {
      return switchTo('email', 'auth.errSmsRegion');
    }
    setError(null);
    const request = way === 'email' ? api.sendVerificationCode : api.sendPhoneCode;
    const outcome = await codes.send(() => request(contact, getUiLanguage()));
    if (outcome.status === 'failed') return takeFailure(outcome.failure);
    if (outcome.status === 'early') return;
    setNotice({ text: way === 'email' ? 'auth.codeSentEmail' : 'auth.codeSentPhone', sentTo: contact });
    const devCode = outcome.answer?.dev_code;
    if (devCode) {
      setCode(devCode);
      setDevCode(devCode);
    }
  }

  function signIn() {
    if (!contact) return setError(missingContact);
    if (!code) return setError(() => copyNow(loginCopy).enterCode);
    const enter = way === 'email' ? signInWithEmailCode : signInWithPhone;
    const sent = `${contact} ${code}`;
    const wasUsedBefore = (failure: unknown) =>
      unanswered.current === sent && REFUSED_CODE.includes(authErrorCode(failure));
    void attempt(
      async () => {
        try {
          await enter(contact, code);
        } catch (failure) {
          if (isUnanswered(failure)) unanswered.current = sent;
          else if (wasUsedBefore(failure)) codes.forgetWait();
          throw failure;
        }
        rememberSignInVia(way);
      },
      (error, t) =>
        wasUsedBefore(error) ? t('auth.errCodeExpired') : friendlyAuthError(error, t('auth.loginFailed')),
    );
  }

  const shownNotice = notice && (notice.sentTo ?? contact) === contact ? notice : null;
  const regionHasNoSms = way === 'email' && smsUnavailableDials.includes(region.dial);
  return {
    typed,
    type: clearingError((text: string) => {
      // A check that ends later could otherwise switch between e-mail and phone while the user types.
      ways.chooseWay(way);
      setTyped((before) => ({ ...before, [way]: text }));
    }),
    code,
    typeCode: clearingError((text: string) => setCode(codeDigits(text))),
    notice: shownNotice
      ? t(shownNotice.text, { to: maskEmail(contact) })
      : regionHasNoSms
        ? t('auth.errSmsRegion')
        : null,
    devHint: devCode && fillPlaceholders(copy.devCode, [devCode]),
    sending: codes.sending,
    wait: codes.wait,
    sendCode,
    signIn,
    switchTo,
    startWith(next: CodeWay, text: string) {
      switchTo(next);
      setTyped((before) => ({ ...before, [next]: text.trim() }));
    },
    pickRegion(cc: string, dial: string) {
      ways.chooseRegion(cc);
      if (smsUnavailableDials.includes(dial)) switchTo('email');
    },
  };
}

export type CodeSignIn = ReturnType<typeof useCodeSignIn>;
