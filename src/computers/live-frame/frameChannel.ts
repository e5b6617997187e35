import { type LiveFrameTarget, liveFrameUrls } from '@/api/addresses/liveFrames';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { noteFault } from '@/lib/faults';
import { parseJson } from '@/lib/parseJson';
import type { Picture } from './keptFrames';
import { type LiveFrameMessage, readFrameMessage } from './liveFrameMessages';

const FIRST_FRAME_MS = 10_000;
/**
 * If a picture of more than `letters` characters took longer than `afterMs`, the connection is too slow for
 * sharp pictures.
 */
const HEAVY = { letters: 400_000, afterMs: 2500 };

type Known = { readonly seq: number; readonly picture: Picture };

type FrameChannelOptions = {
  target: LiveFrameTarget;
  resume: boolean;
  detail: boolean;
  onMeta: (meta: LiveFrameMessage) => void;
  /** `done` acknowledges the picture. The server waits for that before it sends the next one. */
  onFrame: (picture: Picture, done?: () => void) => void;
  /** The screen shows an earlier picture again, which the computer doesn't send a second time. */
  onSame: (picture: Picture) => void;
  onTooHeavy: () => void;
  onFail: () => void;
};

export type FrameChannel = { fail(): void; close(): void };

export function openFrameChannel(options: FrameChannelOptions): FrameChannel {
  const { target, resume, detail, onMeta, onFrame, onSame, onTooHeavy, onFail } = options;
  let socket: WebSocket | null = null;
  let isOver = false;
  let lastMessageAt = 0;
  let isPlain = !detail;
  let size = { width: 0, height: 0 };
  let lastSeq = -1;
  /** The last two pictures. The computer may refer to one of them instead of sending it again. */
  let recent: readonly Known[] = [];

  const close = () => {
    isOver = true;
    clearTimeout(watchdog);
    if (!socket) return;
    socket.onmessage = socket.onerror = socket.onclose = null;
    socket.close();
  };
  const fail = () => {
    if (isOver) return;
    close();
    onFail();
  };
  const watchdog = setTimeout(fail, FIRST_FRAME_MS);

  const say = (word: 'ack' | 'plain' | 'resend') => {
    if (socket?.readyState === WebSocket.OPEN) socket.send(word);
  };

  function acknowledgement() {
    let isDue = true;
    return () => {
      if (isDue) say('ack');
      isDue = false;
    };
  }

  function takeFrame({ seq, data, width, height, replaces }: LiveFrameMessage, waitedMs: number) {
    const done = target.kind === 'cloud' ? acknowledgement() : undefined;
    if (typeof data !== 'string' || typeof seq !== 'number') return done?.();
    if (!Number.isFinite(seq) || seq <= lastSeq) return done?.();
    lastSeq = seq;
    clearTimeout(watchdog);
    const picture = {
      image: `data:image/jpeg;base64,${data}`,
      width: width || size.width,
      height: height || size.height,
    };
    // The new picture takes the place of the one that the message names, or else of the older one.
    const dropped = recent.find((known) => known.seq === replaces) ?? recent[1];
    recent = [{ seq, picture }, ...recent.filter((known) => known !== dropped)];
    if (!isPlain && data.length > HEAVY.letters && waitedMs > HEAVY.afterMs) {
      isPlain = true;
      onTooHeavy();
      say('plain');
    }
    onFrame(picture, done);
  }

  function takeSame({ ref }: LiveFrameMessage) {
    const known = recent.find(({ seq }) => seq === ref);
    if (!known) return say('resend');
    recent = [known, ...recent.filter((one) => one !== known)];
    onSame(known.picture);
  }

  function handleMessage(data: unknown) {
    if (typeof data !== 'string') return;
    const now = Date.now();
    const waitedMs = lastMessageAt ? now - lastMessageAt : 0;
    lastMessageAt = now;
    const said = parseJson(data);
    // After an unreadable message, nothing on this connection can be trusted.
    if (said === undefined) return fail();
    const message = readFrameMessage(said);
    switch (message?.type) {
      case 'meta':
        size = { width: message.width ?? 0, height: message.height ?? 0 };
        return onMeta(message);
      case 'frame':
        return takeFrame(message, waitedMs);
      case 'same':
        return target.kind === 'device' ? takeSame(message) : undefined;
      case 'error':
        return fail();
    }
  }

  async function connect() {
    await ensureValidAccessToken();
    if (isOver) return;
    const isDevice = target.kind === 'device';
    const wishes = `${isDevice ? '&beats=1' : ''}${detail ? '&detail=high' : ''}`;
    socket = new WebSocket(liveFrameUrls(target, { ack: !isDevice, resume }).socket + wishes);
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
