import { url } from '@/api/origins/apiAddress';
import { subscribeApiRoute } from '@/api/origins/apiOrigins';
import { ApiError } from '@/api/request/apiError';
import { sessionChanged } from '@/api/request/requestOwner';
import { session } from '@/api/session/session';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { createEvent } from '@/lib/event';
import { isRecord } from '@/lib/isRecord';
import { pause } from '@/lib/pause';
import { noteCreditUnitFrom } from '@/usage/credits/creditUnit';

const REFRESH_TIMEOUT_MS = 15_000;

type InvalidationReason = 'missing_refresh_token' | 'refresh_rejected';

const tokenRenewed = createEvent();
const authInvalidated = createEvent<[reason: InvalidationReason]>();
let invalidated = false;
let refreshing: Promise<void> | null = null;
let replacing: Promise<unknown> | null = null;

export const currentAccessToken = () => session.getAccessToken() ?? '';
export const subscribeAccessToken = tokenRenewed.subscribe;
export const subscribeAuthInvalidated = authInvalidated.subscribe;

export function markAuthValid() {
  invalidated = false;
  tokenRenewed.emit();
}

/** Signs the user out after the server refused their refresh token. Does nothing if a newer sign-in exists. */
export async function invalidateAuth(reason: InvalidationReason, failingToken: string | null) {
  if (invalidated || session.getRefreshToken() !== failingToken) return;
  invalidated = true;
  await session.clear().catch(() => {});
  // Somebody may have signed in while the storage was being cleared.
  if (session.getRefreshToken() === null) authInvalidated.emit(reason);
}

/** Refreshes the tokens. Concurrent callers share one request. */
export function doRefresh(): Promise<void> {
  refreshing ??= refreshTokens().finally(() => {
    refreshing = null;
  });
  return refreshing;
}

/**
 * Refreshes a token that the server refused, unless that has already happened: several requests may have been
 * sent with the same old token.
 */
export async function replaceToken(refused: string | null): Promise<void> {
  if (session.getAccessToken() === refused) await doRefresh();
}

/** Uses new tokens even if the device can't store them, because the server no longer accepts the old ones. */
export async function adoptTokens(access: string, refresh: string): Promise<void> {
  await session.setTokens(access, refresh).catch(() => {});
  markAuthValid();
}

/**
 * Wraps a change that makes the old tokens invalid, such as a new password: the server refuses them before
 * the answer brings the new ones.
 */
export async function whileTokensChange(change: () => Promise<void>): Promise<void> {
  const changing = change();
  replacing = changing.catch(() => {});
  try {
    await changing;
  } finally {
    replacing = null;
  }
}

/** For streams, uploads and downloads, which don't go through `request`. Never fails. */
export async function ensureValidAccessToken(): Promise<void> {
  if (session.getRefreshToken() && session.accessExpiringSoon()) await doRefresh().catch(() => {});
}

async function refreshTokens(): Promise<void> {
  const token = session.getRefreshToken();
  if (!token) {
    await invalidateAuth('missing_refresh_token', null);
    throw new ApiError(401, 'Session expired');
  }
  const userId = session.getUserId();
  const renewed = await askForTokens(token);
  // Another browser window may have used the refresh token and stored the new ones.
  if (!renewed) await session.readNewTokens(token);
  // With a time limit, because the change itself may be waiting for this refresh.
  if (!renewed && replacing && session.getRefreshToken() === token)
    await Promise.race([replacing, pause(REFRESH_TIMEOUT_MS)]);
  if (session.getRefreshToken() !== token) {
    // A new password or another window has brought new tokens meanwhile.
    if (userId && session.getUserId() === userId) return;
    throw sessionChanged();
  }
  if (!renewed) {
    await invalidateAuth('refresh_rejected', token);
    throw new ApiError(401, 'Session expired');
  }
  await adoptTokens(renewed.access, renewed.refresh);
}

type Tokens = { access: string; refresh: string };

/**
 * Asks the current server, and also the next one if the origin changes before the answer. A refresh token
 * works only once: if the first server has already used it, the second one refuses, and the first one's
 * answer is still the right one.
 */
function askForTokens(token: string): Promise<Tokens | null> {
  const answered = new AbortController();
  return new Promise<Tokens | null>((resolve, reject) => {
    let waiting = 0;
    let failure: unknown;
    const ask = async () => {
      waiting += 1;
      try {
        const tokens = await askServer(token, answered.signal);
        if (tokens) resolve(tokens);
      } catch (error) {
        failure ??= error;
      }
      waiting -= 1;
      if (waiting) return;
      // A server that didn't answer may have used the token. The next refresh will find out.
      if (failure) reject(failure);
      else resolve(null);
    };
    answered.signal.addEventListener('abort', subscribeApiRoute(ask), { once: true });
    void ask();
  }).finally(() => answered.abort());
}

/** Returns the new tokens, or null if the server refuses the refresh token. */
async function askServer(token: string, signal: AbortSignal): Promise<Tokens | null> {
  const scope = createAbortScope(signal, REFRESH_TIMEOUT_MS);
  try {
    const answer = await untilAborted(
      fetch(url('/auth/refresh'), {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
        body: JSON.stringify({ refresh_token: token }),
        signal: scope.signal,
      }),
      scope.signal,
    );
    noteCreditUnitFrom(answer.headers);
    if (answer.ok) return readTokens(await untilAborted(answer.json(), scope.signal));
    if (await refusesToken(answer, scope.signal)) return null;
    throw new ApiError(answer.status, `Token refresh failed (${answer.status})`);
  } catch (error) {
    if (error instanceof ApiError) throw error;
    if (scope.didTimeout()) throw new ApiError(0, 'Token refresh timed out');
    throw new ApiError(0, `Network error: ${error instanceof Error ? error.message : String(error)}`);
  } finally {
    scope.cleanup();
  }
}

/** A proxy can answer 400 or 403, too. Only our server sends JSON with `detail`. */
async function refusesToken(answer: Response, signal: AbortSignal): Promise<boolean> {
  if (answer.status === 401) return true;
  if (answer.status !== 400 && answer.status !== 403) return false;
  const body: unknown = await untilAborted(answer.json(), signal).catch(() => null);
  return isRecord(body) && 'detail' in body;
}

function readTokens(body: unknown): Tokens {
  if (isRecord(body)) {
    const { access_token: access, refresh_token: refresh } = body;
    if (typeof access === 'string' && access && typeof refresh === 'string' && refresh)
      return { access, refresh };
  }
  throw new Error('The answer holds no tokens');
}
