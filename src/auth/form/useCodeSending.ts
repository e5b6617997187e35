import { useRef, useState } from 'react';
import { useHoldUpdates } from '@/ui/forms/useHoldUpdates';
import { authErrorCode, retryAfterSeconds } from '../authErrors';
import { useResendCountdown } from './useResendCountdown';

const RESEND_S = 60;

type Outcome<Answer> =
  | { status: 'sent'; answer: Answer }
  /** The server refuses a new code so soon: the previous one is still valid. */
  | { status: 'early' }
  | { status: 'failed'; failure: unknown };

/** Requests a code for a contact, one at a time, and counts down until the next may be requested. */
export function useCodeSending(contact: string) {
  const running = useRef(false);
  const [sending, setSending] = useState(false);
  const [sentTo, setSentTo] = useState<string | null>(null);
  const countdown = useResendCountdown();
  // The user reads the code in another app; a new version must not reload this page meanwhile.
  useHoldUpdates(sentTo !== null);
  const wait = contact === sentTo ? countdown.seconds : 0;

  const startWait = (seconds: number) => {
    setSentTo(contact);
    countdown.start(seconds);
  };

  async function send<Answer>(request: () => Promise<Answer>): Promise<Outcome<Answer>> {
    running.current = true;
    setSending(true);
    try {
      const answer = await request();
      startWait(RESEND_S);
      return { status: 'sent', answer };
    } catch (failure) {
      if (authErrorCode(failure) !== 'resend_wait') return { status: 'failed', failure };
      startWait(retryAfterSeconds(failure));
      return { status: 'early' };
    } finally {
      running.current = false;
      setSending(false);
    }
  }

  return {
    sending,
    wait,
    /** Also false for the second tap of a double tap, which arrives before the next render. */
    maySend: () => !running.current && wait === 0,
    send,
    forgetWait: () => countdown.start(0),
  };
}
