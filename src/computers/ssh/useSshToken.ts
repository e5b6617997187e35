import { type RefObject, useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { retryUntilAnswered, waitForRetry } from '@/cache/queryRetries';
import { useTranslation } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import type { LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { sshInitMessage } from './sshEmbed';

/** Renews the token well before it expires, so that the terminal survives a failed attempt. */
const RENEW_MS = 120_000;
const RENEWAL_CHECK_MS = 10_000;
/** If the page sends no message within this time, loading has failed, whatever the web view reports. */
const LOAD_TIMEOUT_MS = 20_000;
const RETRY_MS = 1500;

const fetchToken = () =>
  api.getSshEmbedToken().catch(async () => {
    await pause(RETRY_MS);
    return api.getSshEmbedToken();
  });

export function useSshToken(webView: RefObject<LockedWebViewHandle | null>) {
  const { scheme } = useTheme();
  const { i18n } = useTranslation();
  const [attempt, setAttempt] = useState(0);
  const [phase, setPhase] = useState<'loading' | 'live' | 'failed'>('loading');
  const failuresInARow = useRef(0);
  const isSending = useRef(false);
  /** 0 if the last attempt failed, so that the next check tries again. */
  const renewAt = useRef(0);

  async function sendToken() {
    if (isSending.current) return;
    isSending.current = true;
    try {
      const { token } = await fetchToken();
      webView.current?.send(sshInitMessage(token, scheme, i18n.language));
      renewAt.current = Date.now() + RENEW_MS;
      setPhase((now) => (now === 'loading' ? 'live' : now));
    } catch {
      renewAt.current = 0;
      setPhase((now) => (now === 'loading' ? 'failed' : now));
    } finally {
      isSending.current = false;
    }
  }

  const latestSendToken = useRef(sendToken);
  latestSendToken.current = sendToken;
  useEffect(() => {
    if (phase !== 'loading') return;
    const timeout = setTimeout(() => setPhase('failed'), LOAD_TIMEOUT_MS);
    return () => clearTimeout(timeout);
  }, [phase]);

  useEffect(() => {
    if (phase !== 'live') return;
    const interval = setInterval(() => {
      if (Date.now() >= renewAt.current) void latestSendToken.current();
    }, RENEWAL_CHECK_MS);
    return () => clearInterval(interval);
  }, [phase]);

  // After a failure, the page comes back by itself. The error stays on screen until the server answers.
  useEffect(() => {
    if (phase === 'live') failuresInARow.current = 0;
    if (phase !== 'failed') return;
    failuresInARow.current += 1;
    let isWanted = true;
    const loadAgain = async () => {
      await waitForRetry(failuresInARow.current + 1);
      if (isWanted) await retryUntilAnswered(api.getSshEmbedToken, () => isWanted);
      if (isWanted) setPhase('loading');
    };
    loadAgain().catch(() => {});
    return () => {
      isWanted = false;
    };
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
