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
/** Resolves when the new tokens of a changed password or the like are stored. */
let tokenChange: Promise<unknown> | null = null;

export const currentAccessToken = () => session.getAccessToken() ?? '';
export const subscribeAccessToken = tokenRenewed.subscribe;
export const subscribeAuthInvalidated = authInvalidated.subscribe;

export function markAuthValid() {
  invalidated = false;
  tokenRenewed.emit();
}

/**
 * Signs out, unless a newer sign-in exists. `failingToken` is the refresh token that the server has refused; null
 * if there was none.
 */
export async function invalidateAuth(reason: InvalidationReason, failingToken: string | null) {
  if (invalidated || session.getRefreshToken() !== failingToken) return;
  invalidated = true;
  await session.clear().catch(() => {});
  // Somebody may have signed in while the storage was being cleared.
  if (session.getRefreshToken() === null) authInvalidated.emit(reason);
}

export function doRefresh(): Promise<void> {
  refreshing ??= refreshTokens().finally(() => {
    refreshing = null;
  });
  return refreshing;
}

/** Several requests may be refused with the same old token: only the first one refreshes it. */
export async function replaceToken(refused: string | null): Promise<void> {
  if (session.getAccessToken() === refused) await doRefresh();
}

/** The server no longer accepts the old tokens, so the new ones are used even if they can't be stored. */
export async function adoptTokens(access: string, refresh: string): Promise<void> {
  await session.setTokens(access, refresh).catch(() => {});
  markAuthValid();
}

/**
 * Wrap changes that make the old tokens invalid, such as a new password: requests refused meanwhile wait for
 * the new tokens instead of signing out.
 */
export async function whileTokensChange(change: () => Promise<void>): Promise<void> {
  const changing = change();
  tokenChange = changing.catch(() => {});
  try {
    await changing;
  } finally {
    tokenChange = null;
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
  if (!renewed) {
    // Another browser window may have used the refresh token and stored the new ones.
    await session.readNewTokens(token);
    // With a time limit, because the request that brings new tokens may itself be waiting for this refresh.
    if (tokenChange && session.getRefreshToken() === token)
      await Promise.race([tokenChange, pause(REFRESH_TIMEOUT_MS)]);
  }
  if (session.getRefreshToken() !== token) {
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
 * works only once, so the second server may refuse it while the first one's answer is still on its way.
 */
function askForTokens(token: string): Promise<Tokens | null> {
  const settled = new AbortController();
  return new Promise<Tokens | null>((resolve, reject) => {
    let pendingRequests = 0;
    let failure: unknown;
    const askCurrentServer = async () => {
      pendingRequests += 1;
      try {
        const tokens = await askServer(token, settled.signal);
        if (tokens) resolve(tokens);
      } catch (error) {
        failure ??= error;
      }
      pendingRequests -= 1;
      if (pendingRequests) return;
      // A server that didn't answer may have used the token: the next refresh will find out.
      if (failure) reject(failure);
      else resolve(null);
    };
    const unsubscribe = subscribeApiRoute(askCurrentServer);
    settled.signal.addEventListener('abort', unsubscribe, { once: true });
    void askCurrentServer();
  }).finally(() => settled.abort());
}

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
    if (await isTokenRefusal(answer, scope.signal)) return null;
    throw new ApiError(answer.status, `Token refresh failed (${answer.status})`);
  } catch (error) {
    if (error instanceof ApiError) throw error;
    if (scope.didTimeout()) throw new ApiError(0, 'Token refresh timed out');
    throw new ApiError(0, `Network error: ${error instanceof Error ? error.message : String(error)}`);
  } finally {
    scope.cleanup();
  }
}

/** Proxies also answer 400 or 403, but only our server sends JSON with `detail`. */
async function isTokenRefusal(answer: Response, signal: AbortSignal): Promise<boolean> {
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
