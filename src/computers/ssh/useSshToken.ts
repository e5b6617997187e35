import { type RefObject, useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { useTranslation } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import type { LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { sshInitMessage } from './sshEmbed';

/** Renews the token well before it expires, so that the terminal survives a failed attempt. */
const RENEW_MS = 120_000;
const LOOK_MS = 10_000;
/** If the page sends no message within this time, loading has failed, whatever the web view reports. */
const ANSWER_MS = 20_000;
const RETRY_MS = 1500;

const askForToken = () =>
  api.getSshEmbedToken().catch(async () => {
    await pause(RETRY_MS);
    return api.getSshEmbedToken();
  });

export function useSshToken(page: RefObject<LockedWebViewHandle | null>) {
  const { scheme } = useTheme();
  const { i18n } = useTranslation();
  const [attempt, setAttempt] = useState(0);
  const [phase, setPhase] = useState<'loading' | 'live' | 'failed'>('loading');
  const isSending = useRef(false);
  const dueAt = useRef(0);

  async function sendToken() {
    if (isSending.current) return;
    isSending.current = true;
    try {
      const { token } = await askForToken();
      page.current?.send(sshInitMessage(token, scheme, i18n.language));
      dueAt.current = Date.now() + RENEW_MS;
      setPhase((now) => (now === 'loading' ? 'live' : now));
    } catch {
      dueAt.current = 0;
      setPhase((now) => (now === 'loading' ? 'failed' : now));
    } finally {
      isSending.current = false;
    }
  }

  const send = useRef(sendToken);
  send.current = sendToken;
  useEffect(() => {
    if (phase === 'failed') return;
    const wait =
      phase === 'loading'
        ? setTimeout(() => setPhase('failed'), ANSWER_MS)
        : setInterval(() => Date.now() >= dueAt.current && send.current(), LOOK_MS);
    return () => clearTimeout(wait);
  }, [phase]);

  return {
    phase,
    attempt,
    sendToken: () => void sendToken(),
    fail: () => setPhase('failed'),
    retry() {
      setAttempt(attempt + 1);
      setPhase('loading');
    },
  };
}
