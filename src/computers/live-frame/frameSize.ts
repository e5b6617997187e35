import type { LiveFrameStatus } from './liveFrameRun';

type Box = { readonly w: number; readonly h: number };
type Size = { readonly width: number; readonly height: number };

const isLength = (length: number) => Number.isFinite(length) && length > 0;

/** The largest size that a picture can have in a box. */
export function fitFrame({ w, h }: Box, { width, height }: Size): Box {
  if (![w, h, width, height].every(isLength)) return { w: 0, h: 0 };
  const scale = Math.min(w / width, h / height);
  return { w: width * scale, h: height * scale };
}

/** What to say of the stream. Beside a picture that is shown, its first moments need no word. */
export function frameBadge(status: LiveFrameStatus, hasFrame: boolean): LiveFrameStatus | null {
  return hasFrame && status === 'waiting' ? null : status;
}
