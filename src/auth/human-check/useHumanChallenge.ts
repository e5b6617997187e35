/*
 * Turns a request for a human check into a promise that the captcha page settles. The installed
 * requester stores the promise's `resolve` and opens a challenge; page events then move the
 * challenge between phases, and `finish` closes it and passes on the result. The resolver, the
 * attempt counter and the look live in refs, so that changing them neither renders nor reinstalls
 * the requester.
 */
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type HumanCheckResult, installHumanCheckRequester } from '@/api/endpoints/account/humanCheck';
import { apiRoot } from '@/api/origins/apiOrigins';
import { getUiLanguage } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { humanCheckUrl, type PageLook, readPageMessage } from './humanCheckPage';

type Challenge = {
  url: string;
  phase: 'loading' | 'ready' | 'failed' | 'unreachable';
  /** In points, as reported by the captcha page. */
  height: number;
  /** A new number reloads the page, because each captcha token can be used only once. */
  attempt: number;
};

const newPage = { phase: 'loading', height: 0 } as const;

export function useHumanChallenge(placement: 'root' | 'screen', look: PageLook) {
  const [challenge, setChallenge] = useState<Challenge | null>(null);
  const attempts = useRef(0);
  const resolveRequest = useRef<((result: HumanCheckResult) => void) | null>(null);
  // Read when a request arrives, so a theme change affects the next challenge but doesn't alter
  // the address of an open one.
  const newestLook = useRef(look);
  useLayoutEffect(() => {
    newestLook.current = look;
  });

  const finish = useCallback((result: HumanCheckResult) => {
    // Clears the resolver before calling it, so a second `finish` finds null and settles nothing.
    const resolve = resolveRequest.current;
    resolveRequest.current = null;
    setChallenge(null);
    resolve?.(result);
  }, []);

  useEffect(() => {
    const uninstall = installHumanCheckRequester(
      (action) =>
        new Promise((resolve) => {
          // Only one request can be pending. Without this, the promise of the earlier one would
          // never settle.
          resolveRequest.current?.({ code: 'human_check_cancelled' });
          resolveRequest.current = resolve;
          keyboard.dismiss();
          const url = humanCheckUrl(apiRoot(), action, getUiLanguage(), newestLook.current);
          attempts.current += 1;
          setChallenge({ ...newPage, url, attempt: attempts.current });
        }),
      placement,
    );
    return () => {
      uninstall();
      finish({ code: 'human_check_unavailable' });
    };
  }, [placement, finish]);

  // Leaves null as it is, so a late event can't reopen a finished challenge.
  const update = (change: Partial<Challenge>) => setChallenge((open) => open && { ...open, ...change });

  return {
    challenge,
    finish,
    retry() {
      attempts.current += 1;
      update({ ...newPage, attempt: attempts.current });
    },
    // Changes only the loading phase, so a load event that follows a failure doesn't hide it.
    onLoad: () => setChallenge((open) => (open?.phase === 'loading' ? { ...open, phase: 'ready' } : open)),
    onUnreachable: () => update({ phase: 'unreachable' }),
    onMessage(text: string, origin: string) {
      if (!challenge || origin !== new URL(challenge.url).origin) return;
      const message = readPageMessage(text);
      if (message?.type === 'token') finish({ token: message.token });
      else if (message?.type === 'size') update({ height: message.height });
      else if (message) update({ phase: message.type === 'failed' ? 'failed' : 'ready' });
    },
  };
}
