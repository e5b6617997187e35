/** Longest side in pixels. The assistant sees no more detail in larger pictures. */
export const FRAME_SIDE = 768;
export const FRAME_QUALITY = 0.72;

const longerSide = (size: string) => {
  const [, width, height] = /^(\d+)x(\d+)$/.exec(size) ?? [];
  return Math.max(Number(width), Number(height));
};

export function pictureSizeOf(offered: readonly string[]): string | undefined {
  const sizes = offered
    .filter((size) => longerSide(size) > 0)
    .sort((one, other) => longerSide(one) - longerSide(other));
  return sizes.find((size) => longerSide(size) >= FRAME_SIDE) ?? sizes.at(-1);
}
