import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/toast/ToastProvider';
import { useAuth } from '../AuthProvider';
import { deviceRegion } from '../phone/deviceRegion';
import { composeE164, findPickable, typedUnsupported } from '../phone/phoneNumbers';
import { forgetSignupPhone, signupPhone } from '../rememberedSignIn';
import { isCode } from '../security/CodeField';
import { type CompletedChange, earnedText, withheldReason } from '../security/contactChange';
import { firstCountry, openCountry } from '../security/phoneCountry';
import { useContactChange } from '../security/useContactChange';
import { isValidEmail } from '../signInRules';
import type { PhoneGateState } from './gateRules';
import { rereadPhoneGate, settlePhoneGate } from './phoneGateState';

export type GateFormProps = {
  ownerId: string;
  state: PhoneGateState;
  onNotice: (text: string) => void;
};

export function useGateForm({ ownerId, state, onNotice }: GateFormProps) {
  const { t, i18n } = useTranslation();
  const { updateAccountDetails } = useAuth();
  const toast = useToast();
  const closed = state.closed_dials ?? undefined;
  const [chosen, setCountry] = useState(() => firstCountry([state.country ?? '', deviceRegion()], closed));
  const [typed, setTyped] = useState('');
  const [emailDone, setEmailDone] = useState(false);

  const onComplete = async (done: CompletedChange) => {
    // The server has verified the contact, so a failure to store it on this device doesn't matter.
    await updateAccountDetails(ownerId, done.security).catch(() => {});
    if (done.kind === 'email') {
      toast.success(t('phoneGate.emailVerified'));
      setEmailDone(true);
      setTyped('');
      change.leavePending();
      rereadPhoneGate(ownerId);
      return;
    }
    void forgetSignupPhone();
    if (done.free_credits && done.free_credits.state !== 'released') {
      onNotice(t(withheldReason(done) ?? 'phoneGate.phoneUsed'));
    } else {
      toast.success(earnedText(done, t, i18n.language) || t('phoneGate.verified'));
    }
    settlePhoneGate(ownerId);
  };
  const change = useContactChange(ownerId, {
    place: 'gate',
    onComplete,
    onUndelivered: () => rereadPhoneGate(ownerId),
  });

  const country = openCountry(chosen, closed);
  const step = change.pending ? 'code' : state.email_required && !emailDone ? 'email' : 'phone';
  const unreachable = !!state.sms_unavailable_dials?.includes(country.dial);
  const closedNumber = typedUnsupported(typed, closed);

  const [remembered, setRemembered] = useState<Awaited<ReturnType<typeof signupPhone>>>();
  useEffect(() => {
    void signupPhone().then(setRemembered);
  }, []);
  useEffect(() => {
    if (!remembered || step !== 'phone') return;
    const region = findPickable(remembered.cc, closed);
    if (region) setCountry(region);
    setTyped((text) => text || remembered.value);
    setRemembered(undefined);
  }, [remembered, step, closed]);

  const skip = () =>
    change.attempt(async () => {
      try {
        await api.skipPhoneGate(country.dial, { ownerId });
      } catch (failure) {
        rereadPhoneGate(ownerId);
        throw failure;
      }
      settlePhoneGate(ownerId);
    });

  const ready = {
    code: isCode(change.code),
    email: isValidEmail(typed),
    phone: unreachable || (typed.trim() !== '' && !closedNumber),
  }[step];
  const goOn = () => {
    if (step === 'code') return change.verify();
    if (step === 'email') return change.start('email', typed.trim(), 'email');
    return unreachable ? skip() : change.start('phone', composeE164(country.dial, typed), 'phone');
  };

  return {
    change,
    step,
    country,
    setCountry,
    typed,
    setTyped: change.clearingError(setTyped),
    unreachable,
    closedNumber,
    ready,
    goOn: () => {
      if (ready) void goOn();
    },
    skip,
  };
}
