type Size = { width: number; height: number };

const CLEARLY_WIDER = 1.1;
const BELOW_PICTURE = 20;
/** For the button and the controls of the player. */
const LEAST_ROOM = 120;

export const isLandscape = ({ width, height }: Size): boolean => width > CLEARLY_WIDER * height;

/**
 * Where the button for the full screen stands: below the picture of a wide video on a tall page. Null where it would
 * not help, or has no room.
 */
export function fullscreenPillTop(page: Size, clip: Size): number | null {
  if (!isLandscape(clip) || page.height <= page.width) return null;
  const drawn = Math.min(page.height, (page.width * clip.height) / clip.width);
  const top = page.height / 2 + drawn / 2 + BELOW_PICTURE;
  return page.height - top >= LEAST_ROOM ? top : null;
}
