/*
 * Runs the phone gate's form: it derives the current step, checks the input and starts the action
 * that fits. `useContactChange` sends and verifies the codes, then calls `onComplete`. A verified
 * email leads on to the phone step, while a verified or skipped phone marks the gate as passed in
 * the query cache, which lets `PhoneGate` close.
 */
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/notices/useToast';
import { useAuth } from '../AuthProvider';
import { deviceRegion } from '../phone/deviceRegion';
import { composeE164, findPickable, typedUnsupported } from '../phone/phoneNumbers';
import { forgetSignupPhone, signupPhone } from '../rememberedSignIn';
import { isCode } from '../security/CodeField';
import { type CompletedChange, earnedText, withheldReason } from '../security/contactChange';
import { firstOpenCountry, selectableCountry } from '../security/phoneCountry';
import { useContactChange } from '../security/useContactChange';
import { isValidEmail } from '../signInRules';
import type { PhoneGateState } from './gateRules';
import { markPhoneGatePassed, refetchPhoneGate } from './phoneGateState';

export type GateFormProps = {
  ownerId: string;
  state: PhoneGateState;
  onNotice: (text: string) => void;
};

export function useGateForm({ ownerId, state, onNotice }: GateFormProps) {
  const { t, i18n } = useTranslation();
  const { updateAccountDetails } = useAuth();
  const toast = useToast();
  const closedDials = state.closed_dials ?? undefined;
  const [chosen, setCountry] = useState(() =>
    firstOpenCountry([state.country ?? '', deviceRegion()], closedDials),
  );
  const [typed, setTyped] = useState('');
  const [isEmailVerified, setIsEmailVerified] = useState(false);

  const onComplete = async (completed: CompletedChange) => {
    // The server has verified the contact, so a failure to store it on this device doesn't matter.
    await updateAccountDetails(ownerId, completed.security).catch(() => {});
    // The email is only the first half. The text is cleared because the phone field uses the same
    // state, and the pending change is dropped because it would hold the form at the code step.
    if (completed.kind === 'email') {
      toast.success(t('phoneGate.emailVerified'));
      setIsEmailVerified(true);
      setTyped('');
      contactChange.forgetPending();
      refetchPhoneGate(ownerId);
      return;
    }
    void forgetSignupPhone();
    // Withheld credits need an explanation that stays on the page; otherwise a toast is enough.
    // The notice is set before the gate is marked as passed, so the modal stays open for it.
    if (completed.free_credits && completed.free_credits.state !== 'released') {
      onNotice(t(withheldReason(completed) ?? 'phoneGate.phoneUsed'));
    } else {
      toast.success(earnedText(completed, t, i18n.language) || t('phoneGate.verified'));
    }
    markPhoneGatePassed(ownerId);
  };
  const contactChange = useContactChange(ownerId, {
    formName: 'gate',
    onComplete,
    onUndelivered: () => refetchPhoneGate(ownerId),
  });

  const country = selectableCountry(chosen, closedDials);
  // A pending change comes first. `isEmailVerified` moves the form on to the phone without waiting
  // for the refetched state, which may still require the email.
  const step = contactChange.pending ? 'code' : state.email_required && !isEmailVerified ? 'email' : 'phone';
  const smsUnavailable = !!state.sms_unavailable_dials?.includes(country.dial);
  const isNumberClosed = typedUnsupported(typed, closedDials);

  /** The number that the user typed when signing up. It is filled in once. */
  const [rememberedPhone, setRememberedPhone] = useState<Awaited<ReturnType<typeof signupPhone>>>();
  useEffect(() => {
    void signupPhone().then(setRememberedPhone);
  }, []);
  // Waits for the phone step, because the email step uses the same text. A number that the user
  // has already typed is kept, and clearing the remembered one stops it from being filled in
  // again.
  useEffect(() => {
    if (!rememberedPhone || step !== 'phone') return;
    const region = findPickable(rememberedPhone.cc, closedDials);
    if (region) setCountry(region);
    setTyped((text) => text || rememberedPhone.value);
    setRememberedPhone(undefined);
  }, [rememberedPhone, step, closedDials]);

  const skip = () =>
    contactChange.attempt(async () => {
      // The refetch picks up a state that may have changed on the server. The error is thrown
      // again so that `attempt` learns of the failure.
      try {
        await api.skipPhoneGate(country.dial, { ownerId });
      } catch (failure) {
        refetchPhoneGate(ownerId);
        throw failure;
      }
      markPhoneGatePassed(ownerId);
    });

  // Without text messages the phone step is ready with no number, because submitting then skips.
  const ready = {
    code: isCode(contactChange.code),
    email: isValidEmail(typed),
    phone: smsUnavailable || (typed.trim() !== '' && !isNumberClosed),
  }[step];
  const startNextStep = () => {
    if (step === 'code') return contactChange.verify();
    if (step === 'email') return contactChange.start('email', typed.trim());
    return smsUnavailable ? skip() : contactChange.start('phone', composeE164(country.dial, typed));
  };

  return {
    contactChange,
    step,
    country,
    setCountry,
    typed,
    setTyped: contactChange.clearingError(setTyped),
    smsUnavailable,
    isNumberClosed,
    ready,
    // The keyboard's submit key gets past the disabled button, so readiness is checked here too.
    submit: () => {
      if (ready) void startNextStep();
    },
    skip,
  };
}
