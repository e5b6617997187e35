import { noteRequestFailure, noteRequestSuccess } from '@/api/connection/connectionStatus';
import { url } from '@/api/origins/apiAddress';
import {
  apiBaseUrl,
  CN_APP_ORIGIN,
  reportNetworkFailure,
  reportNetworkSuccess,
  subscribeApiRoute,
} from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import { type AbortScope, createAbortScope, untilAborted } from '@/lib/abortScope';
import { readUpdateHint } from '@/platform/system/updateHint';
import { noteApiStart } from '@/update/calm/apiActivity';
import { noteCreditUnitFrom } from '@/usage/credits/creditUnit';
import {
  AI_DATA_CONSENT_REQUIRED,
  ApiError,
  apiErrorCode,
  apiErrorMessage,
  PHONE_VERIFICATION_REQUIRED,
  QUEUE_NEXT_TURN,
  TIMED_OUT,
} from './apiError';
import { requestAiDataConsent, requestPhoneVerification } from './gates/gateRequesters';
import { parsedBody } from './parsedBody';
import { readRefused } from './refusedReads';
import { requestHeaders } from './requestHeaders';
import { assertRequestOwner, sessionChanged } from './requestOwner';
import { replaceToken } from './tokens/tokenLifecycle';

const DEFAULT_TIMEOUT_MS = 45_000;
/** The request that gives the consent can't wait for the consent. */
const CONSENT_PATH = '/me/ai-data-consent';
/** The requests that verify a phone number can't wait for the verification. */
const PHONE_PATHS = /^\/me\/(?:contact-change|phone-gate)\b/;

export type RequestOptions = {
  method?: string;
  body?: unknown;
  /** Without the access token. */
  anonymous?: boolean;
  headers?: Readonly<Record<string, string>>;
  signal?: AbortSignal | null;
  /** Returns the answer as text, because JSON.parse would round long numbers. */
  asText?: boolean;
  /** Per attempt; 0: no limit. */
  timeoutMs?: number;
  /** The request goes on if the app or page is closed meanwhile. */
  keepalive?: boolean;
  /** The account that makes the request. Fails with "Session changed" if another account is signed in. */
  ownerId?: string | null;
};

type RepeatReason = 'refresh' | 'consent' | 'phone' | 'origin';

/** Returns the parsed JSON, the text if it isn't JSON, or null if the body is empty. Fails with `ApiError`. */
export const request = (path: string, options: RequestOptions = {}): Promise<unknown> =>
  attempt({ path, options, userId: session.getUserId() }, []);

type Call = { path: string; options: RequestOptions; userId: string | null };

async function attempt(call: Call, earlierRepeats: readonly RepeatReason[]): Promise<unknown> {
  const { path, options } = call;
  const { method = 'GET', body, anonymous = false, keepalive } = options;
  assertRequestOwner(options.ownerId, options.signal);

  const repeatAfter = (reason: RepeatReason) => {
    // The account may have changed while the token was refreshed or the user was asked.
    if (call.userId && !anonymous && session.getUserId() !== call.userId) throw sessionChanged();
    return attempt(call, [...earlierRepeats, reason]);
  };

  const token = session.getAccessToken();
  const headers = requestHeaders({ hasBody: body !== undefined, anonymous, headers: options.headers });
  const scope = createAbortScope(options.signal, options.timeoutMs ?? DEFAULT_TIMEOUT_MS);
  const endActivity = noteApiStart();
  let originLeft = false;
  // When the app changes to the other origin, pending GET requests are repeated there at once instead of
  // waiting for their timeout.
  const unsubscribeRoute = subscribeApiRoute(() => {
    originLeft = method === 'GET' && !earlierRepeats.includes('origin');
    if (originLeft) scope.abort();
  });
  let answer: Response;
  let text: string;
  let parsed: unknown;
  try {
    answer = await untilAborted(
      fetch(url(path), { method, headers, body: JSON.stringify(body), signal: scope.signal, keepalive }),
      scope.signal,
    );
    noteAnswer(answer.status);
    noteCreditUnitFrom(answer.headers);
    assertRequestOwner(options.ownerId, options.signal);
    readUpdateHint(answer);
    if (answer.status === 401 && !anonymous && !earlierRepeats.includes('refresh')) {
      await replaceToken(token);
      return await repeatAfter('refresh');
    }
    text = await untilAborted(answer.text(), scope.signal);
    assertRequestOwner(options.ownerId, options.signal);
    parsed = parsedBody(text);
    // If the connection breaks, Android returns the part that had arrived as if it were complete.
    if (answer.ok && text && parsed === text && isJson(answer)) throw new Error('The answer broke off');
  } catch (failure) {
    if (failure instanceof ApiError) throw failure;
    if (originLeft && !options.signal?.aborted) return repeatAfter('origin');
    throw transportError(failure, scope, options.signal);
  } finally {
    unsubscribeRoute();
    scope.cleanup();
    endActivity();
  }

  if (answer.ok) return options.asText ? text : parsed;

  const code = apiErrorCode(parsed);
  if (answer.status === 403) {
    // The server knows better than the app what is missing, so the user is asked in any case.
    const needsConsent = code === AI_DATA_CONSENT_REQUIRED && path !== CONSENT_PATH;
    if (
      needsConsent &&
      !earlierRepeats.includes('consent') &&
      (await requestAiDataConsent({ force: true }))
    ) {
      return repeatAfter('consent');
    }
    const needsPhone = code === PHONE_VERIFICATION_REQUIRED && method !== 'GET' && !PHONE_PATHS.test(path);
    if (
      needsPhone &&
      !earlierRepeats.includes('phone') &&
      (await requestPhoneVerification({ force: true }))
    ) {
      return repeatAfter('phone');
    }
  }
  const error = errorOf(answer, parsed);
  if (method === 'GET' && code !== AI_DATA_CONSENT_REQUIRED) {
    readRefused.emit(path, error.status, error.message);
  }
  throw error;
}

const isJson = ({ headers }: Response) => /\bjson\b/i.test(headers.get('Content-Type') ?? '');

function noteAnswer(status: number) {
  if (status < 500) {
    noteRequestSuccess();
    reportNetworkSuccess();
  } else if (status >= 502 && status <= 504 && apiBaseUrl() === CN_APP_ORIGIN) {
    // With 502 to 504 the mainland gateway says that it can't reach the server behind it.
    reportNetworkFailure();
  }
}

function transportError(
  failure: unknown,
  scope: AbortScope,
  signal: AbortSignal | null | undefined,
): ApiError {
  if (!signal?.aborted) {
    reportNetworkFailure();
    noteRequestFailure();
  }
  if (scope.didTimeout()) return Object.assign(new ApiError(0, 'Request timed out'), { code: TIMED_OUT });
  if (signal?.aborted) return new ApiError(0, 'Request cancelled');
  return new ApiError(0, `Network error: ${failure instanceof Error ? failure.message : String(failure)}`);
}

function errorOf(answer: Response, body: unknown): ApiError {
  const { status } = answer;
  const error = new ApiError(status, apiErrorMessage(body) ?? `Request failed (${status})`, body);
  if (status === 409 && !error.code && answer.headers.get('X-QEL-Queue') === 'next-turn') {
    error.code = QUEUE_NEXT_TURN;
  }
  if (status === 429 || (status === 409 && error.code === 'CONVERSATION_MOVING')) {
    const seconds = Number(answer.headers.get('Retry-After'));
    if (seconds > 0) error.retryAfter = seconds;
  }
  return error;
}
