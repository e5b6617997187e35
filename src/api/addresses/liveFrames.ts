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

/** A screen that can be watched live: a linked computer's or the cloud browser's. */
export type LiveFrameTarget =
  | { kind: 'device'; deviceId: string; source: 'screen' | 'browser'; app?: string }
  | {
      kind: 'cloud';
      app?: string;
      chat?: string;
      /** Doesn't wake the computer. */
      peek?: boolean;
      /** The last picture that the server keeps of the chat. */
      kept?: boolean;
    };

/** The sockets' addresses hold the access token: connect to them, but neither log nor keep them. */
export type LiveFrameUrls = {
  socket: string;
  /** The newest picture; asked for with the bearer header. */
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

/** Query of the cloud browser's calls: which app's or chat's browser is meant. */
export const browserAppQuery = (app: string | null | undefined, chat = '') =>
  withQuery('', { app: app || undefined, chat: chat || undefined });

const socketAddress = (address: string) => address.replace(/^http/, 'ws');

/** The newest picture of a live screen as a data address. Status 404: there is none any more. */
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
    // Not as a blob: Android would copy it to and fro, and free none of them.
    const picture = await untilAborted(answer.arrayBuffer(), scope.signal);
    return `data:image/jpeg;base64,${toBase64(new Uint8Array(picture))}`;
  } finally {
    scope.cleanup();
  }
}

const viewerClosed = () => new Error('Viewer closed');
