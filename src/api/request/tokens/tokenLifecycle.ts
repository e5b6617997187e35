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

export type InvalidationReason = 'missing_refresh_token' | 'refresh_rejected';

const tokenRenewed = createEvent();
const authInvalidated = createEvent<[reason: InvalidationReason]>();
let invalidated = false;
let refreshing: Promise<void> | null = null;
let replacing: Promise<unknown> | null = null;

export const currentAccessToken = () => session.getAccessToken() ?? '';
export const subscribeAccessToken = tokenRenewed.subscribe;
export const subscribeAuthInvalidated = authInvalidated.subscribe;

/** To be called after every sign-in and every new pair of tokens. */
export function markAuthValid() {
  invalidated = false;
  tokenRenewed.emit();
}

/** Ends the session whose refresh token the server refused, once. A newer sign-in is left alone. */
export async function invalidateAuth(reason: InvalidationReason, failingToken: string | null) {
  if (invalidated || session.getRefreshToken() !== failingToken) return;
  invalidated = true;
  await session.clear().catch(() => {});
  // Somebody may have signed in while the storage was being cleared.
  if (session.getRefreshToken() === null) authInvalidated.emit(reason);
}

/** Renews the tokens. All who ask meanwhile wait for the same answer. */
export function doRefresh(): Promise<void> {
  refreshing ??= refreshTokens().finally(() => {
    refreshing = null;
  });
  return refreshing;
}

/**
 * For a call whose token the server refused. Answers to calls sent together come one by one: those that come after
 * the renewal need no other.
 */
export async function replaceToken(refused: string | null): Promise<void> {
  if (session.getAccessToken() === refused) await doRefresh();
}

/** New tokens count even when the device can't store them: the server takes the old ones no more. */
export async function adoptTokens(access: string, refresh: string): Promise<void> {
  await session.setTokens(access, refresh).catch(() => {});
  markAuthValid();
}

/** For a change that ends the old tokens: the server refuses them before its answer has brought the new ones. */
export async function whileTokensChange(change: () => Promise<void>): Promise<void> {
  const changing = change();
  replacing = changing.catch(() => {});
  try {
    await changing;
  } finally {
    replacing = null;
  }
}

/** For calls that run long or outside of `request`: streams, uploads, downloads. Never fails. */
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
  // Another window of the browser may have used the token, and stored what it got for it.
  if (!renewed) await session.readNewTokens(token);
  // Not for ever: the change itself may wait for this renewal.
  if (!renewed && replacing && session.getRefreshToken() === token)
    await Promise.race([replacing, pause(REFRESH_TIMEOUT_MS)]);
  if (session.getRefreshToken() !== token) {
    // A new password or another window has brought newer ones meanwhile.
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
 * Asks the server in use, and any that takes its place before an answer has come. A refresh token counts once: when
 * the server that was left had taken it, its answer still holds the new ones, and the refusal of the next says nothing.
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
      // One that never answered may have taken the token: the next renewal will tell.
      if (failure) reject(failure);
      else resolve(null);
    };
    answered.signal.addEventListener('abort', subscribeApiRoute(ask), { once: true });
    void ask();
  }).finally(() => answered.abort());
}

/** The new tokens, or null when the server refuses the old one. */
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

/** A proxy on the way may answer 400 or 403 too; only the service itself gives a JSON detail. */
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
