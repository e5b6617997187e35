/*
 * Runs sign-in by a code sent to an e-mail address or phone number. The contact is derived from
 * the typed text, the contact kind and the selected region; `sendCode` requests a code for it and
 * `signIn` submits both through the shared attempt. When text messages can't reach a number or the
 * phone isn't registered, the flow moves to e-mail through `switchTo`. Kind and region live in the
 * options passed in, while contacts, code and notice are kept here.
 */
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
import {
  type ContactKind,
  rememberSignInVia,
  rememberSignupPhone,
  type TypedSignIn,
} from '../rememberedSignIn';
import { isValidEmail, maskEmail } from '../signInRules';
import { loginCopy } from './loginCopy';
import type { ChosenSignInOptions } from './useSignInOptions';

/** `sentTo` is the contact that got a code; the notice disappears when the user edits the contact. */
type Notice = { text: TextKey; sentTo?: string };

/**
 * Error codes that can mean the code was used up by an earlier request whose response was lost.
 */
const REFUSED_CODE = ['code_incorrect', 'code_missing', 'code_expired'];

export function useCodeSignIn(
  options: ChosenSignInOptions,
  { attempt, setError, clearingError }: Attempt,
  restored: TypedSignIn | null,
) {
  const { t } = useTranslation();
  const copy = useCopy(loginCopy);
  const { signInWithEmailCode, signInWithPhone } = useAuth();
  // Both texts are kept, so switching between e-mail and phone loses neither.
  const [contacts, setContacts] = useState({ email: restored?.email ?? '', phone: restored?.phone ?? '' });
  const [code, setCode] = useState('');
  const [notice, setNotice] = useState<Notice | null>(null);
  /** Test servers send no message. Their answer contains the code. */
  const [devCode, setDevCode] = useState<string | null>(null);
  /**
   * Contact and code of the last request that got no response. If the server refuses them on the next try,
   * the first request has already used up the code.
   */
  const unansweredSignIn = useRef<string>(undefined);

  const { contactKind, region, closedDials, smsUnavailableDials } = options;
  const contact = contactKind === 'email' ? contacts.email.trim() : composeE164(region.dial, contacts.phone);
  const codeSending = useCodeSending(contact);

  // A code belongs to the contact it was sent to, so code, hint and error are cleared with the
  // switch.
  function switchTo(next: ContactKind, notice: TextKey | null = null) {
    options.chooseContactKind(next);
    setCode('');
    setDevCode(null);
    setError(null);
    setNotice(notice && { text: notice });
  }

  function handleSendFailure(error: unknown) {
    switch (authErrorCode(error)) {
      case 'sms_region_unavailable':
        // The refusal concerns the typed calling code, not the selected region.
        if (hasCallingCode(contacts.phone)) return switchTo('email', 'auth.errSmsRegion');
        // This adds the code to `smsUnavailableDials`, which makes the notice about text messages
        // appear by itself. So the switch below passes none.
        options.noteRefusedDial(region.dial);
        return switchTo('email');
      case 'phone_not_registered':
        // Storing the number for sign-up is a convenience: a failure is ignored and doesn't hold
        // up the switch.
        rememberSignupPhone({ cc: region.cc, value: contacts.phone.trim() }).catch(() => {});
        return switchTo('email', 'auth.errPhoneNotRegistered');
      default:
        return setError((t) => friendlyAuthError(error, t('auth.sendCodeFailed')));
    }
  }

  const missingContactText = () => copyNow(loginCopy)[contactKind === 'email' ? 'enterEmail' : 'enterPhone'];

  async function sendCode() {
    if (!codeSending.maySend()) return;
    if (!contact) return setError(missingContactText);
    if (contactKind === 'email' && !isValidEmail(contact)) return setError((t) => t('auth.errInvalidEmail'));
    // A number whose calling code isn't supported is turned away here, without a request to the
    // server.
    if (contactKind === 'phone' && typedUnsupported(contacts.phone, closedDials)) {
      return switchTo('email', 'auth.errSmsRegion');
    }
    setError(null);
    const request = contactKind === 'email' ? api.sendVerificationCode : api.sendPhoneCode;
    const outcome = await codeSending.send(() => request(contact, getUiLanguage()));
    if (outcome.status === 'failed') return handleSendFailure(outcome.failure);
    // Nothing was sent, so the notice and the code stay as they are.
    if (outcome.status === 'too early') return;
    // `contact` is the value from when the request began. If the user has edited it meanwhile, the
    // notice is hidden at once.
    setNotice({
      text: contactKind === 'email' ? 'auth.codeSentEmail' : 'auth.codeSentPhone',
      sentTo: contact,
    });
    const devCode = outcome.answer?.dev_code;
    if (devCode) {
      setCode(devCode);
      setDevCode(devCode);
    }
  }

  function signIn() {
    if (!contact) return setError(missingContactText);
    if (!code) return setError(() => copyNow(loginCopy).enterCode);
    const signInWithCode = contactKind === 'email' ? signInWithEmailCode : signInWithPhone;
    const attemptKey = `${contact} ${code}`;
    // Example: the first try gets no response and the second is refused with 'code_incorrect'. For
    // the same pair this is true, and the user reads that the code has expired, not that it was
    // wrong.
    const wasUsedBefore = (failure: unknown) =>
      unansweredSignIn.current === attemptKey && REFUSED_CODE.includes(authErrorCode(failure));
    void attempt(
      async () => {
        try {
          await signInWithCode(contact, code);
        } catch (failure) {
          // With no response, the server may or may not have accepted the code, so the pair is
          // remembered. If the same pair is then refused, the wait ends, as the user needs a new
          // code.
          if (isUnanswered(failure)) unansweredSignIn.current = attemptKey;
          else if (wasUsedBefore(failure)) codeSending.endWait();
          // Rethrowing lets `attempt` word the error and keeps a failed sign-in from being
          // remembered below.
          throw failure;
        }
        rememberSignInVia(contactKind);
      },
      (error, t) =>
        wasUsedBefore(error) ? t('auth.errCodeExpired') : friendlyAuthError(error, t('auth.loginFailed')),
    );
  }

  // Notices without `sentTo`, such as the one about an unregistered phone, stay while the user
  // types.
  const isContactEdited = notice?.sentTo !== undefined && notice.sentTo !== contact;
  const shownNotice = isContactEdited ? null : notice;
  // Applies only on the e-mail side, to explain why the phone isn't used. A notice that is still
  // shown takes precedence.
  const regionHasNoSms = contactKind === 'email' && smsUnavailableDials.includes(region.dial);
  return {
    contacts,
    changeContact: clearingError((text: string) => {
      // A check that ends later could otherwise switch between e-mail and phone while the user types.
      options.chooseContactKind(contactKind);
      setContacts((before) => ({ ...before, [contactKind]: text }));
    }),
    code,
    changeCode: clearingError((text: string) => setCode(codeDigits(text))),
    notice: shownNotice
      ? t(shownNotice.text, { to: maskEmail(contact) })
      : regionHasNoSms
        ? t('auth.errSmsRegion')
        : null,
    devHint: devCode && fillPlaceholders(copy.devCode, [devCode]),
    sending: codeSending.sending,
    secondsToResend: codeSending.secondsToResend,
    sendCode,
    signIn,
    switchTo,
    // Uses `next` as the key, because `contactKind` still holds the old kind until the next
    // render.
    startWith(next: ContactKind, text: string) {
      switchTo(next);
      setContacts((before) => ({ ...before, [next]: text.trim() }));
    },
    // `dial` is passed in because `region` is still the previous one here. The check is needed
    // because a picked region switches off the rule in `signInOptions` that avoids the phone where
    // no text messages arrive.
    pickRegion(cc: string, dial: string) {
      options.chooseRegion(cc);
      if (smsUnavailableDials.includes(dial)) switchTo('email');
    },
  };
}

export type CodeSignIn = ReturnType<typeof useCodeSignIn>;
