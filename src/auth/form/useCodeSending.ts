import { useRef, useState } from 'react';
import { useHoldAppUpdates } from '@/ui/forms/useHoldAppUpdates';
import { authErrorCode, retryAfterSeconds } from '../authErrors';
import { useResendCountdown } from './useResendCountdown';

const RESEND_S = 60;

type Outcome<Answer> =
  | { status: 'sent'; answer: Answer }
  /** The server refuses to send another code yet; the previous one is still valid. */
  | { status: 'too early' }
  | { status: 'failed'; failure: unknown };

/** For forms that send a code to `contact`, an e-mail address or a phone number. */
export function useCodeSending(contact: string) {
  const isRunning = useRef(false);
  const [sending, setSending] = useState(false);
  const [sentTo, setSentTo] = useState<string | null>(null);
  const countdown = useResendCountdown();
  // An app update must not reload this page while the user reads the code in another app.
  useHoldAppUpdates(sentTo !== null);
  const secondsToResend = contact === sentTo ? countdown.seconds : 0;

  const startCountdown = (seconds: number) => {
    setSentTo(contact);
    countdown.start(seconds);
  };

  async function send<Answer>(request: () => Promise<Answer>): Promise<Outcome<Answer>> {
    isRunning.current = true;
    setSending(true);
    try {
      const answer = await request();
      startCountdown(RESEND_S);
      return { status: 'sent', answer };
    } catch (failure) {
      if (authErrorCode(failure) !== 'resend_wait') return { status: 'failed', failure };
      startCountdown(retryAfterSeconds(failure));
      return { status: 'too early' };
    } finally {
      isRunning.current = false;
      setSending(false);
    }
  }

  return {
    sending,
    secondsToResend,
    /** Reads a ref, because the second tap of a double tap arrives before the next render. */
    maySend: () => !isRunning.current && secondsToResend === 0,
    send,
    endWait: () => countdown.start(0),
  };
}
