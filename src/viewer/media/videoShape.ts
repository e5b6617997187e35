type Size = { width: number; height: number };

const MIN_LANDSCAPE_RATIO = 1.1;
const GAP_BELOW_PICTURE = 20;
/** Space for the button and the player's controls, in points. */
const MIN_SPACE = 120;

export const isLandscape = ({ width, height }: Size): boolean => width > MIN_LANDSCAPE_RATIO * height;

/** The button is below a landscape video on an upright screen. Null if it wouldn't help or doesn't fit. */
export function fullscreenPillTop(page: Size, video: Size): number | null {
  if (!isLandscape(video) || page.height <= page.width) return null;
  const pictureHeight = Math.min(page.height, (page.width * video.height) / video.width);
  const top = page.height / 2 + pictureHeight / 2 + GAP_BELOW_PICTURE;
  return page.height - top >= MIN_SPACE ? top : null;
}
