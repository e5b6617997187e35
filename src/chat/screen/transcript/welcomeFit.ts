/** Measured heights in points; 0 if unknown. */
export type WelcomeHeights = {
  /** The space between header and composer. */
  available: number;
  /** With the full cards. */
  greetingAndCards: number;
  /** The cards alone, with two lines of text each, and with one. */
  cards: number;
  tightCards: number;
};

export type WelcomeForm = { greeting: boolean; showcase: 'full' | 'tight' | 'none' };

const MARGIN = 16;
const TIGHT_MARGIN = 8;

/** If space is short, the greeting is left out first, then the second lines of the cards, then the cards. */
export function welcomeForm({ available, greetingAndCards, cards, tightCards }: WelcomeHeights): WelcomeForm {
  const welcomeFits = (height: number, margin = MARGIN) =>
    !available || !height || height + 2 * margin <= available;
  if (welcomeFits(greetingAndCards)) return { greeting: true, showcase: 'full' };
  if (welcomeFits(cards)) return { greeting: false, showcase: 'full' };
  return { greeting: false, showcase: welcomeFits(tightCards, TIGHT_MARGIN) ? 'tight' : 'none' };
}
