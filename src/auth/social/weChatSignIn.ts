/*
 * Signs a user in through the WeChat app and ends with a code, an error or a cancellation.
 * `wechatSignIn` makes a fresh state, and `weChatAuthorize` opens WeChat with it and races the
 * response against a watch on the app's phases. Failures found on the way become a `WeChatError`,
 * whose reason decides whether the caller sees a cancellation and which text `wechatErrorMessage`
 * gives.
 */
import { t } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';
import { weChatApp } from '@/platform/accounts/weChatApp';
import { appState } from '@/platform/system/appState';
import { randomUuid } from '@/platform/system/random';
import { SocialCancelled } from './SocialCancelled';

/** Time to wait for WeChat's response after the user's return; WeChat normally sends the response earlier. */
const ANSWER_WAIT_MS = 2500;

type WeChatFailure = 'cancelled' | 'denied' | 'not_installed' | 'not_configured' | 'failed';

/**
 * Looked up with whatever `code` an error carries, even none; a code that isn't listed becomes
 * 'failed'.
 */
const FAILURES: ReadonlyMap<unknown, WeChatFailure> = new Map([
  ['ERR_WECHAT_CANCELLED', 'cancelled'],
  ['ERR_WECHAT_DENIED', 'denied'],
  ['ERR_WECHAT_NOT_INSTALLED', 'not_installed'],
  ['ERR_WECHAT_NOT_CONFIGURED', 'not_configured'],
]);

export class WeChatError extends Error {
  override name = 'WeChatError';
  constructor(
    readonly reason: WeChatFailure,
    message: string = reason,
  ) {
    super(message);
  }
}

const messageOf = (error: unknown) =>
  isRecord(error) && typeof error.message === 'string' && error.message ? error.message : undefined;

export const weChatConfigured = () => weChatApp.isConfigured();
export const weChatAvailable = async () => weChatConfigured() && (await weChatApp.isInstalled());

/** Resolves to a code for our server. `state` must come back unchanged, which rules out forged responses. */
export function weChatAuthorize(state: string): Promise<string> {
  if (!weChatConfigured()) return Promise.reject(new WeChatError('not_configured'));

  // Starts before WeChat opens, or the moment of leaving could be missed and a silent return would
  // never end the wait.
  const silentReturn = watchForSilentReturn();
  const answered = weChatApp.authorize(state).then(
    (answer) => {
      // The handler below doesn't catch this throw, since both belong to one `then`.
      if (!answer.code || answer.state !== state) throw new WeChatError('failed');
      return answer.code;
    },
    (error) => {
      const reason = FAILURES.get(isRecord(error) ? error.code : null) ?? 'failed';
      throw new WeChatError(reason, messageOf(error));
    },
  );
  // Without `stop`, the subscription and a running timer would outlive the attempt.
  return Promise.race([answered, silentReturn.cancelled]).finally(silentReturn.stop);
}

/** WeChat sends nothing when the user returns with the back button; this counts as cancelled. */
function watchForSilentReturn() {
  let hasLeft = false;
  let waiting: ReturnType<typeof setTimeout> | undefined;
  let cancel = () => {};
  const cancelled = new Promise<never>((_, reject) => {
    cancel = () => reject(new WeChatError('cancelled'));
  });
  const unsubscribe = appState.subscribe((phase) => {
    // A new phase ends the earlier wait, so the time counts from the latest return: back at 0 ms,
    // away at 1000 and back at 4000 cancels at 6500.
    clearTimeout(waiting);
    if (phase !== 'active') hasLeft = true;
    else if (hasLeft) waiting = setTimeout(cancel, ANSWER_WAIT_MS);
  });
  return {
    cancelled,
    stop() {
      clearTimeout(waiting);
      unsubscribe();
    },
  };
}

export async function wechatSignIn(): Promise<string> {
  try {
    return await weChatAuthorize(`qel${randomUuid().replaceAll('-', '')}`);
  } catch (error) {
    const gaveUp = error instanceof WeChatError && ['cancelled', 'denied'].includes(error.reason);
    throw gaveUp ? new SocialCancelled() : error;
  }
}

export function wechatErrorMessage(error: unknown): string | null {
  if (error instanceof WeChatError) {
    if (error.reason === 'not_installed') return t('auth.wechatNotInstalled');
    return error.reason === 'not_configured' ? t('auth.wechatUnavailable') : null;
  }
  // Other errors are told apart by their message alone; null means there is no special text.
  switch (messageOf(error)) {
    case 'wechat_code_invalid':
      return t('auth.wechatExpired');
    case 'wechat_login_unavailable':
      return t('auth.wechatUnavailable');
    default:
      return null;
  }
}
