import { apiRoot } from '@/api/origins/apiOrigins';
import { ApiError } from '@/api/request/apiError';
import { path, withQuery } from '@/api/request/callPaths';
import {
  currentAccessToken,
  ensureValidAccessToken,
  replaceToken,
} from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { toBase64 } from '@/lib/base64';

const FRAME_TIMEOUT_MS = 8000;

export type LiveFrameTarget =
  | { kind: 'device'; deviceId: string; source: 'screen' | 'browser'; app?: string }
  | {
      kind: 'cloud';
      app?: string;
      chat?: string;
      peek?: boolean;
      kept?: boolean;
    };

/** The socket addresses contain the access token: connect to them, but never log or store them. */
export type LiveFrameUrls = {
  socket: string;
  frame: string;
  control?: string;
};

const flag = (on: boolean | undefined) => (on ? '1' : undefined);

export function liveFrameUrls(target: LiveFrameTarget, { ack = false, resume = false } = {}): LiveFrameUrls {
  const token = currentAccessToken();
  const stream = { token, encoding: 'base64' };
  if (target.kind === 'device') {
    const app = target.app || undefined;
    const base = apiRoot() + path`/session/local-devices/${target.deviceId}/stream`;
    const shown = { source: target.source, app };
    return {
      socket: withQuery(socketAddress(base), { ...stream, ...shown, resume: flag(resume && !app) }),
      frame: withQuery(`${base}/frame.jpg`, shown),
    };
  }
  const base = `${apiRoot()}/browser/stream`;
  const shown = { chat: target.chat || undefined, app: target.app || undefined };
  return {
    socket: withQuery(socketAddress(base), { ...stream, ...shown, ack: flag(ack) }),
    frame: withQuery(`${base}/frame.jpg`, { peek: flag(target.peek), ...shown, kept: flag(target.kept) }),
    control: withQuery(`${socketAddress(base)}/control`, { token, ...shown }),
  };
}

export const browserAppQuery = (app: string | null | undefined, chat = '') =>
  withQuery('', { app: app || undefined, chat: chat || undefined });

const socketAddress = (address: string) => address.replace(/^http/, 'ws');

/** Returns a data: URI. Fails with status 404 if the server has no picture. */
export async function fetchLiveFrame(target: LiveFrameTarget, signal?: AbortSignal): Promise<string> {
  const userId = session.getUserId();
  const scope = createAbortScope(signal, FRAME_TIMEOUT_MS);
  const load = async () => {
    if (session.getUserId() !== userId || scope.signal.aborted) throw viewerClosed();
    const headers = { Authorization: `Bearer ${currentAccessToken()}`, 'Cache-Control': 'no-cache' };
    const { frame } = liveFrameUrls(target);
    return untilAborted(fetch(frame, { headers, signal: scope.signal }), scope.signal);
  };
  try {
    await untilAborted(ensureValidAccessToken(), scope.signal);
    const token = session.getAccessToken();
    let answer = await load();
    if (answer.status === 401 && session.getRefreshToken()) {
      await untilAborted(replaceToken(token), scope.signal);
      answer = await load();
    }
    if (!answer.ok) throw new ApiError(answer.status, 'Frame unavailable');
    // Not a blob: Android copies blobs back and forth and never frees them.
    const picture = await untilAborted(answer.arrayBuffer(), scope.signal);
    return `data:image/jpeg;base64,${toBase64(new Uint8Array(picture))}`;
  } finally {
    scope.cleanup();
  }
}

const viewerClosed = () => new Error('Viewer closed');
