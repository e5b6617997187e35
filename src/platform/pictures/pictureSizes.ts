// Pictures of the camera or screen that are sent during a call.

/** Longest side in pixels. The assistant sees no more detail in larger pictures. */
export const FRAME_SIDE = 768;
export const FRAME_QUALITY = 0.72;

/** Of a size such as "1280x720". */
const longerSide = (size: string) => {
  const [, width, height] = /^(\d+)x(\d+)$/.exec(size) ?? [];
  return Math.max(Number(width), Number(height));
};

/** The smallest size that a camera offers above `FRAME_SIDE`, otherwise its largest. */
export function pictureSizeOf(offered: readonly string[]): string | undefined {
  const sizes = offered.filter((size) => longerSide(size) > 0).sort((a, b) => longerSide(a) - longerSide(b));
  return sizes.find((size) => longerSide(size) >= FRAME_SIDE) ?? sizes.at(-1);
}
