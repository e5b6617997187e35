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

/**
 * What a live picture shows: a linked computer or the cloud browser. `chat` and `app` select the browser of a
 * chat or app.
 */
export type LiveFrameTarget =
  | { kind: 'device'; deviceId: string; source: 'screen' | 'browser'; app?: string }
  | {
      kind: 'cloud';
      app?: string;
      chat?: string;
      /** A single picture for a preview, not for a viewer. */
      peek?: boolean;
      /** The last picture that the server kept of a browser that has gone to sleep. */
      kept?: boolean;
    };

/** The socket addresses contain the access token: connect to them, but never log or store them. */
export type LiveFrameUrls = {
  socket: string;
  frame: string;
  control?: string;
};

const flag = (on: boolean | undefined) => (on ? '1' : undefined);

/**
 * `ack`: the server waits for an "ack" message before it sends the next frame. `resume`: turns the sharing on
 * again that somebody has stopped on the computer.
 */
export function liveFrameUrls(target: LiveFrameTarget, { ack = false, resume = false } = {}): LiveFrameUrls {
  const token = currentAccessToken();
  const socketQuery = { token, encoding: 'base64' };
  if (target.kind === 'device') {
    const app = target.app || undefined;
    const base = apiRoot() + path`/session/local-devices/${target.deviceId}/stream`;
    const screenQuery = { source: target.source, app };
    return {
      socket: withQuery(socketAddress(base), {
        ...socketQuery,
        ...screenQuery,
        resume: flag(resume && !app),
      }),
      frame: withQuery(`${base}/frame.jpg`, screenQuery),
    };
  }
  const base = `${apiRoot()}/browser/stream`;
  const browserQuery = { chat: target.chat || undefined, app: target.app || undefined };
  return {
    socket: withQuery(socketAddress(base), { ...socketQuery, ...browserQuery, ack: flag(ack) }),
    frame: withQuery(`${base}/frame.jpg`, {
      peek: flag(target.peek),
      ...browserQuery,
      kept: flag(target.kept),
    }),
    control: withQuery(`${socketAddress(base)}/control`, { token, ...browserQuery }),
  };
}

export const browserAppQuery = (app: string | null | undefined, chat = '') =>
  withQuery('', { app: app || undefined, chat: chat || undefined });

const socketAddress = (address: string) => address.replace(/^http/, 'ws');

/** Returns a data: URI. Fails with status 404 if the server has no picture. */
export async function fetchLiveFrame(target: LiveFrameTarget, signal?: AbortSignal): Promise<string> {
  const userId = session.getUserId();
  const scope = createAbortScope(signal, FRAME_TIMEOUT_MS);
  const requestFrame = async () => {
    if (session.getUserId() !== userId || scope.signal.aborted) throw viewerClosed();
    const headers = { Authorization: `Bearer ${currentAccessToken()}`, 'Cache-Control': 'no-cache' };
    const { frame } = liveFrameUrls(target);
    return untilAborted(fetch(frame, { headers, signal: scope.signal }), scope.signal);
  };
  try {
    await untilAborted(ensureValidAccessToken(), scope.signal);
    const oldToken = session.getAccessToken();
    let answer = await requestFrame();
    if (answer.status === 401 && session.getRefreshToken()) {
      await untilAborted(replaceToken(oldToken), scope.signal);
      answer = await requestFrame();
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
