import { appSiteOn } from '@/api/origins/networkHints';
import { ApiError } from '@/api/request/apiError';
import { t } from '@/i18n/translation';
import { pause } from '@/lib/pause';

const DEFAULT_WAIT_SECONDS = 3;
const MAX_WAIT_SECONDS = 30;

/**
 * Seconds until a chat that is moving between the mainland and international regions may be available; null
 * for any other error.
 */
export function movingRetrySeconds(error: unknown): number | null {
  const isMoving = error instanceof ApiError && error.status === 409 && error.code === 'CONVERSATION_MOVING';
  if (!appSiteOn() || !isMoving) return null;
  return Math.min(MAX_WAIT_SECONDS, Math.max(1, Math.ceil(error.retryAfter ?? DEFAULT_WAIT_SECONDS)));
}

/**
 * If the chat is moving between the mainland and international regions, tells the user, waits and tries once
 * more.
 */
export async function retryWhileMoving<T>(
  call: () => Promise<T>,
  notify: (text: string) => void,
): Promise<T> {
  try {
    return await call();
  } catch (error) {
    const seconds = movingRetrySeconds(error);
    if (seconds === null) throw error;
    notify(t('settings.crossSiteMoving'));
    await pause(seconds * 1000);
    return call();
  }
}
