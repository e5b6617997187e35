import { type LiveFrameTarget, liveFrameUrls } from '@/api/addresses/liveFrames';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { noteFault } from '@/lib/faults';
import { parseJson } from '@/lib/parseJson';
import type { Picture } from './keptFrames';
import { type LiveFrameMessage, readFrameMessage } from './liveFrameMessages';

const FIRST_FRAME_TIMEOUT_MS = 10_000;
/**
 * If a picture of more than `characters` (in base64) took longer than `ms`, the connection is too slow for sharp
 * pictures.
 */
const TOO_HEAVY = { characters: 400_000, ms: 2500 };

type NumberedPicture = { readonly seq: number; readonly picture: Picture };

type FrameChannelOptions = {
  target: LiveFrameTarget;
  /** Asks the computer to share its screen again after sharing has stopped. */
  resume: boolean;
  /** Asks for sharp pictures. */
  detail: boolean;
  onMeta: (meta: LiveFrameMessage) => void;
  /** `done` acknowledges the picture. The server waits for that before it sends the next one. */
  onFrame: (picture: Picture, done?: () => void) => void;
  /** The screen shows an earlier picture again, which the computer doesn't send a second time. */
  onRepeat: (picture: Picture) => void;
  onTooHeavy: () => void;
  onFail: () => void;
};

export type FrameChannel = { fail(): void; close(): void };

/** Receives pictures through a WebSocket. It ends with `onFail`, unless it was closed. */
export function openFrameChannel(options: FrameChannelOptions): FrameChannel {
  const { target, resume, detail, onMeta, onFrame, onRepeat, onTooHeavy, onFail } = options;
  let socket: WebSocket | null = null;
  let isClosed = false;
  let lastMessageAt = 0;
  let hasAskedForPlain = !detail;
  let size = { width: 0, height: 0 };
  let lastSeq = -1;
  /** The last two pictures. The computer may refer to one of them instead of sending it again. */
  let recent: readonly NumberedPicture[] = [];

  const close = () => {
    isClosed = true;
    clearTimeout(firstFrameTimer);
    if (!socket) return;
    socket.onmessage = socket.onerror = socket.onclose = null;
    socket.close();
  };
  const fail = () => {
    if (isClosed) return;
    close();
    onFail();
  };
  const firstFrameTimer = setTimeout(fail, FIRST_FRAME_TIMEOUT_MS);

  const send = (word: 'ack' | 'plain' | 'resend') => {
    if (socket?.readyState === WebSocket.OPEN) socket.send(word);
  };

  /** Returns a function that acknowledges a picture once, however often it is called. */
  function createAcknowledgement() {
    let isPending = true;
    return () => {
      if (isPending) send('ack');
      isPending = false;
    };
  }

  function handleFrame({ seq, data, width, height, replaces }: LiveFrameMessage, waitedMs: number) {
    const done = target.kind === 'cloud' ? createAcknowledgement() : undefined;
    if (typeof data !== 'string' || typeof seq !== 'number') return done?.();
    if (!Number.isFinite(seq) || seq <= lastSeq) return done?.();
    lastSeq = seq;
    clearTimeout(firstFrameTimer);
    const picture = {
      image: `data:image/jpeg;base64,${data}`,
      width: width || size.width,
      height: height || size.height,
    };
    // The new picture takes the place of the one numbered `replaces`, or else of the older one.
    const replaced = recent.find((numbered) => numbered.seq === replaces) ?? recent[1];
    recent = [{ seq, picture }, ...recent.filter((numbered) => numbered !== replaced)];
    if (!hasAskedForPlain && data.length > TOO_HEAVY.characters && waitedMs > TOO_HEAVY.ms) {
      hasAskedForPlain = true;
      onTooHeavy();
      send('plain');
    }
    onFrame(picture, done);
  }

  function handleRepeat({ ref }: LiveFrameMessage) {
    const numbered = recent.find(({ seq }) => seq === ref);
    if (!numbered) return send('resend');
    recent = [numbered, ...recent.filter((other) => other !== numbered)];
    onRepeat(numbered.picture);
  }

  function handleMessage(data: unknown) {
    if (typeof data !== 'string') return;
    const now = Date.now();
    const waitedMs = lastMessageAt ? now - lastMessageAt : 0;
    lastMessageAt = now;
    const json = parseJson(data);
    // After an unreadable message, nothing on this connection can be trusted.
    if (json === undefined) return fail();
    const message = readFrameMessage(json);
    switch (message?.type) {
      case 'meta':
        size = { width: message.width ?? 0, height: message.height ?? 0 };
        return onMeta(message);
      case 'frame':
        return handleFrame(message, waitedMs);
      case 'same':
        return target.kind === 'device' ? handleRepeat(message) : undefined;
      case 'error':
        return fail();
    }
  }

  async function connect() {
    await ensureValidAccessToken();
    if (isClosed) return;
    const isDevice = target.kind === 'device';
    // With "beats", a computer sends a message every second even if its screen doesn't change.
    const query = `${isDevice ? '&beats=1' : ''}${detail ? '&detail=high' : ''}`;
    socket = new WebSocket(liveFrameUrls(target, { ack: !isDevice, resume }).socket + query);
    socket.onerror = socket.onclose = fail;
    socket.onmessage = ({ data }) => {
      try {
        handleMessage(data);
      } catch (fault) {
        noteFault(fault);
        fail();
      }
    };
  }
  connect().catch(fail);
  return { fail, close };
}
