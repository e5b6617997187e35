/*
 * Checks a picture on a timer and sends JSON messages over one socket: metadata when it differs, a
 * frame when the version moves on, and a short sign of life while nothing changes. The counters
 * belong to one call of streamPicture, so each socket needs its own stream.
 */
import type { WSContext } from 'hono/ws';
import type { Fields } from '../../core/http';
import type { LivePicture } from './livePicture';

const BEAT_MS = 250;
const SAME_AFTER_MS = 1000;
const FAILED = 1011;

type Stream = {
  picture: () => LivePicture;
  /** Sent before the first picture and after each change. */
  metadata: () => Fields;
  isActive: () => boolean;
  /** Each picture waits until the viewer has acknowledged the last one. */
  waitsForAck?: boolean;
};

/** Sends a picture over a socket whenever it changes, at most four times a second. */
export function streamPicture({ picture, metadata, isActive, waitsForAck = false }: Stream) {
  let timer: NodeJS.Timeout | undefined;
  let seq = -1;
  let shown = -1;
  let sentMetadata = '';
  let sentAt = 0;
  let isDrawing = false;
  let isAcknowledged = true;

  async function beat(socket: WSContext) {
    // A drawing slower than a beat makes later beats skip, so frames never overlap.
    if (isDrawing || !isActive()) return;
    const news = JSON.stringify({ type: 'meta', ...metadata() });
    if (news !== sentMetadata) socket.send(news);
    sentMetadata = news;
    const { version, jpeg } = picture();
    if (version() === shown || !isAcknowledged) {
      // With a beat of 250 ms, an unchanged picture is reported about every fourth beat.
      if (waitsForAck || Date.now() - sentAt < SAME_AFTER_MS) return;
      sentAt = Date.now();
      return socket.send(JSON.stringify({ type: 'same', ref: seq }));
    }
    isDrawing = true;
    // Taken before the drawing: a change made meanwhile leaves shown behind, and the next beat
    // sends again.
    const next = version();
    const data = (await jpeg()).toString('base64');
    isDrawing = false;
    // The stream may have been stopped during the drawing.
    if (timer === undefined) return;
    shown = next;
    seq += 1;
    sentAt = Date.now();
    isAcknowledged = !waitsForAck;
    socket.send(JSON.stringify({ type: 'frame', seq, data, ...metadata() }));
  }

  return {
    start(socket: WSContext) {
      const next = () => void beat(socket).catch(() => socket.close(FAILED, 'No picture'));
      timer = setInterval(next, BEAT_MS);
      next();
    },
    takeMessage(word: unknown) {
      if (word === 'ack') isAcknowledged = true;
      // Matches no version, so the next beat sends a frame even if nothing changed.
      if (word === 'resend') shown = -1;
    },
    stop() {
      clearInterval(timer);
      timer = undefined;
    },
  };
}
