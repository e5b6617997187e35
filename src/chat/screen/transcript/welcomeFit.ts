/** Measured heights in points; 0 if unknown. */
export type WelcomeHeights = {
  /** The space between header and composer. */
  room: number;
  /** The greeting and the full cards. */
  block: number;
  showcase: number;
  tight: number;
};

export type WelcomeForm = { greeting: boolean; showcase: 'full' | 'tight' | 'none' };

const MARGIN = 16;
const TIGHT_MARGIN = 8;

/** If space is short, the greeting is left out first, then the second lines of the cards, then the cards. */
export function welcomeForm({ room, block, showcase, tight }: WelcomeHeights): WelcomeForm {
  const welcomeFits = (height: number, margin = MARGIN) => !room || !height || height + 2 * margin <= room;
  if (welcomeFits(block)) return { greeting: true, showcase: 'full' };
  if (welcomeFits(showcase)) return { greeting: false, showcase: 'full' };
  return { greeting: false, showcase: welcomeFits(tight, TIGHT_MARGIN) ? 'tight' : 'none' };
}
