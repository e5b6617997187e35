import { ApiError, isNotFound } from '@/api/request/apiError';
import { request } from '@/api/request/request';
import { isRecord } from '@/lib/isRecord';
import { createQueue } from '@/lib/queue';

export type HumanCheckResult =
  { token: string } | { code: 'human_check_cancelled' | 'human_check_unavailable' };

/** Shows the challenge to the user. The promise must settle even if the user closes the screen. */
export type HumanCheckRequester = (reason: string) => Promise<HumanCheckResult>;

const CONFIG_CACHE_MS = 5 * 60_000;

/** The last one is asked, so that the topmost screen shows the challenge. */
const requesters: HumanCheckRequester[] = [];
const runInTurn = createQueue();

/** Placement "root" is for the app's own requester, which is asked only while no screen has one. */
export function installHumanCheckRequester(
  requester: HumanCheckRequester,
  placement: 'root' | 'screen' = 'screen',
) {
  if (placement === 'root') requesters.unshift(requester);
  else requesters.push(requester);
  return () => {
    const index = requesters.lastIndexOf(requester);
    if (index >= 0) requesters.splice(index, 1);
  };
}

export const requestHumanCheck = (reason = 'send_code'): Promise<HumanCheckResult> =>
  runInTurn(async () => {
    try {
      return (await requesters.at(-1)?.(reason)) ?? { code: 'human_check_unavailable' };
    } catch {
      return { code: 'human_check_unavailable' };
    }
  });

let config: { required: boolean; at: number } | null = null;

/** Whether the server wants a human check before it sends a code. True if the server can't be asked. */
export async function humanCheckRequired(skipCache: boolean): Promise<boolean> {
  if (!skipCache && config && Date.now() - config.at < CONFIG_CACHE_MS) return config.required;
  const required = await askServerIfRequired();
  if (required === null) return true;
  config = { required, at: Date.now() };
  return required;
}

/** Null if the server can't be asked. */
async function askServerIfRequired(): Promise<boolean | null> {
  try {
    const answer = await request('/human-check/config', { anonymous: true, timeoutMs: 10_000 });
    return !(isRecord(answer) && answer.required === false);
  } catch (error) {
    return isNotFound(error) ? false : null;
  }
}

/** The token proves that the user has passed a human check. It is empty if the server wants none. */
export async function withHumanToken<T>(call: (humanToken: string) => Promise<T>): Promise<T> {
  try {
    return await call(await humanToken());
  } catch (error) {
    if (!refusesToken(error)) throw error;
    return call(await humanToken({ skipCache: true }));
  }
}

const refusesToken = (error: unknown) =>
  error instanceof ApiError &&
  error.status === 403 &&
  (error.message === 'human_check_expired' || error.message === 'human_check_required');

async function humanToken({ skipCache = false } = {}): Promise<string> {
  if (!(await humanCheckRequired(skipCache))) return '';
  const result = await requestHumanCheck();
  if ('token' in result) return result.token;
  throw new ApiError(result.code === 'human_check_cancelled' ? 400 : 503, result.code, {
    detail: result.code,
  });
}
