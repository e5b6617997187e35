import { useRef, useState } from 'react';
import { useFormHold } from '@/ui/forms/useFormHold';
import { authErrorCode, retryAfterSeconds } from '../authErrors';
import { useResendCountdown } from './useResendCountdown';

const RESEND_S = 60;

type Outcome<Answer> =
  | { status: 'sent'; answer: Answer }
  /** The server wants a pause: an earlier code is still good. */
  | { status: 'early' }
  | { status: 'failed'; failure: unknown };

/** Sends one code at a time to a contact, and counts until the same contact may have another. */
export function useCodeSending(contact: string) {
  const running = useRef(false);
  const [sending, setSending] = useState(false);
  const [sentTo, setSentTo] = useState<string | null>(null);
  const countdown = useResendCountdown();
  // The code comes in another app.
  useFormHold(sentTo !== null);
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
    /** Also false for the second of two quick presses, which comes before anything is drawn anew. */
    maySend: () => !running.current && wait === 0,
    send,
    forgetWait: () => countdown.start(0),
  };
}
