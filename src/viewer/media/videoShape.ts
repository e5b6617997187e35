type Size = { width: number; height: number };

const CLEARLY_WIDER = 1.1;
const BELOW_PICTURE = 20;
/** Space for the button and the player's controls, in points. */
const LEAST_ROOM = 120;

export const isLandscape = ({ width, height }: Size): boolean => width > CLEARLY_WIDER * height;

/** The button is below a landscape video on an upright screen. Null if it wouldn't help or doesn't fit. */
export function fullscreenPillTop(page: Size, clip: Size): number | null {
  if (!isLandscape(clip) || page.height <= page.width) return null;
  const drawn = Math.min(page.height, (page.width * clip.height) / clip.width);
  const top = page.height / 2 + drawn / 2 + BELOW_PICTURE;
  return page.height - top >= LEAST_ROOM ? top : null;
}
