import {
  AI_DATA_CONSENT_REQUIRED,
  ApiError,
  apiErrorCode,
  PHONE_VERIFICATION_REQUIRED,
} from '@/api/request/apiError';
import { requestAiDataConsent, requestPhoneVerification } from '@/api/request/gates/gateRequesters';
import { parsedBody } from '@/api/request/parsedBody';
import { assertRequestOwner } from '@/api/request/requestOwner';
import { ensureValidAccessToken, replaceToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import type { UploadAnswer } from '@/platform/files/fileTransfer';
import { appState } from '@/platform/system/appState';
import { holdAppUpdateWhile } from '@/update/calm/holds';
import { parseUploadResponse, type UploadParser } from './uploadAnswers';
import { type Progress, sendWithSessionFallback, type TransferSession } from './uploadWatch';

export type UploadOptions = {
  onPercent?: (percent: number) => void;
  /** The account that uploads the file. Fails with "Session changed" if another account is signed in. */
  ownerId?: string | null;
  signal?: AbortSignal | null;
  /** Per attempt. If undefined, an upload ends only when no more data moves. */
  timeoutMs?: number;
  parse?: UploadParser;
};

type TransferOptions = {
  headers: Readonly<Record<string, string>>;
  signal: AbortSignal;
  onProgress: Progress;
};

type Transfer = (options: TransferOptions) => Promise<UploadAnswer>;

export const upload = (
  path: string,
  transferSession: TransferSession,
  options: UploadOptions,
  transfer: Transfer,
): Promise<unknown> => holdAppUpdateWhile(() => uploadWithRetries(path, transferSession, options, transfer));

async function uploadWithRetries(
  path: string,
  transferSession: TransferSession,
  options: UploadOptions,
  transfer: Transfer,
): Promise<unknown> {
  const { ownerId, signal, parse = parseUploadResponse } = options;
  // Without `ownerId`, whoever is signed in now sends the file. An account that signs in while the token is
  // refreshed or the user is asked must not get it.
  const sender = ownerId === undefined ? (session.getUserId() ?? undefined) : ownerId;
  const attempt = async () => {
    assertRequestOwner(sender, signal);
    const answer = await sendOnce(transferSession, options, transfer);
    // The upload has arrived, so a change of account only matters to callers that name the owner.
    assertRequestOwner(ownerId, signal);
    return answer;
  };

  assertRequestOwner(ownerId, signal);
  await ensureValidAccessToken();
  const token = session.getAccessToken();
  let answer = await attempt();
  if (answer.status === 401) {
    await replaceToken(token);
    answer = await attempt();
  }
  // The server knows better than the app what is missing, so the user is asked in any case.
  if (
    isRefusedWith(answer, PHONE_VERIFICATION_REQUIRED) &&
    (await requestPhoneVerification({ force: true }))
  ) {
    answer = await attempt();
  }
  const isConsentItself = path === '/me/ai-data-consent';
  if (
    !isConsentItself &&
    isRefusedWith(answer, AI_DATA_CONSENT_REQUIRED) &&
    (await requestAiDataConsent({ force: true }))
  ) {
    answer = await attempt();
  }
  assertRequestOwner(ownerId, signal);
  return parse(answer.status, answer.body);
}

const isRefusedWith = ({ status, body }: UploadAnswer, code: string) =>
  status === 403 && apiErrorCode(parsedBody(body)) === code;

async function sendOnce(
  transferSession: TransferSession,
  { onPercent, signal, timeoutMs }: UploadOptions,
  transfer: Transfer,
): Promise<UploadAnswer> {
  const token = session.getAccessToken();
  const headers = { Accept: 'application/json', ...(token && { Authorization: `Bearer ${token}` }) };
  const scope = createAbortScope(signal, timeoutMs);
  const sent = sendWithSessionFallback(
    transferSession,
    (watchdogSignal, onProgress) =>
      transfer({
        headers,
        signal: anySignal(scope.signal, watchdogSignal),
        onProgress(bytes, total) {
          onProgress(bytes, total);
          if (total > 0) onPercent?.(Math.round((bytes / total) * 100));
        },
      }),
    // An aborted upload doesn't prove that background transfers fail.
    () => appState.current() === 'active' && !scope.signal.aborted,
  );
  try {
    return await untilAborted(sent, scope.signal);
  } catch (error) {
    if (scope.didTimeout()) throw new ApiError(0, 'Request timed out');
    if (signal?.aborted) throw new ApiError(0, 'Request cancelled');
    const reason = error instanceof Error && error.message ? error.message : 'upload failed';
    throw new ApiError(0, `Network error: ${reason}`);
  } finally {
    scope.cleanup();
  }
}

function anySignal(...signals: readonly AbortSignal[]): AbortSignal {
  const source = new AbortController();
  for (const signal of signals) {
    if (signal.aborted) source.abort();
    else signal.addEventListener('abort', () => source.abort(), { once: true });
  }
  return source.signal;
}
