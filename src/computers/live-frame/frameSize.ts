import type { LiveFrameStatus } from './liveFrames';

type Box = { readonly w: number; readonly h: number };
type Size = { readonly width: number; readonly height: number };

const isLength = (length: number) => Number.isFinite(length) && length > 0;

/** Size of a picture that is shown in full in the given box. */
export function fitFrame({ w, h }: Box, { width, height }: Size): Box {
  if (![w, h, width, height].every(isLength)) return { w: 0, h: 0 };
  const scale = Math.min(w / width, h / height);
  return { w: width * scale, h: height * scale };
}

/** Whether the aspect ratios are equal, apart from sizes that were rounded to whole pixels. */
export function sameShape(a: Size, b: Size): boolean {
  if (Math.min(a.width, a.height, b.width, b.height) <= 0) return false;
  const difference = Math.abs(a.width * b.height - a.height * b.width);
  return difference <= Math.max(a.width + a.height, b.width + b.height);
}

/** The status to show over the picture, or null. */
export function frameBadge(status: LiveFrameStatus, hasFrame: boolean): LiveFrameStatus | null {
  return hasFrame && status === 'waiting' ? null : status;
}
