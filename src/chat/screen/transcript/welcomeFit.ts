/** Heights as laid out; 0 for what was not measured yet. */
export type WelcomeHeights = {
  /** Between header and composer. */
  room: number;
  /** Greeting and full showcase together. */
  block: number;
  showcase: number;
  tight: number;
};

export type WelcomeForm = { greeting: boolean; showcase: 'full' | 'tight' | 'none' };

const MARGIN = 16;
const TIGHT_MARGIN = 8;

/** What of the welcome has room. The greeting goes first, then the second lines, and last the cards. */
export function welcomeForm({ room, block, showcase, tight }: WelcomeHeights): WelcomeForm {
  const welcomeFits = (height: number, margin = MARGIN) => !room || !height || height + 2 * margin <= room;
  if (welcomeFits(block)) return { greeting: true, showcase: 'full' };
  if (welcomeFits(showcase)) return { greeting: false, showcase: 'full' };
  return { greeting: false, showcase: welcomeFits(tight, TIGHT_MARGIN) ? 'tight' : 'none' };
}
