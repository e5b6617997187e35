import { roomOf } from '@/lib/letterRoom';
import { within } from '@/lib/within';

/** Of an empty or one-line input. */
export const COMPOSER_MIN_HEIGHT = 38;
/** The input grows with its text up to here, then it scrolls. */
export const COMPOSER_MAX_HEIGHT = 180;
/** From here on the full-screen editor is offered. */
export const COMPOSER_EXPAND_AT = 98;

/** Both look the same. A change from one to the other makes the phone measure the content anew. */
export const composerMaxHeight = (flip: boolean): number =>
  flip ? COMPOSER_MAX_HEIGHT - 0.01 : COMPOSER_MAX_HEIGHT;

export const composerHeightFromContent = (height: number): number =>
  Number.isFinite(height)
    ? within(Math.ceil(height), COMPOSER_MIN_HEIGHT, COMPOSER_MAX_HEIGHT)
    : COMPOSER_MIN_HEIGHT;

export const composerHeightForDraft = (text: string, contentHeight: number): number =>
  text ? composerHeightFromContent(contentHeight) : COMPOSER_MIN_HEIGHT;

const LINE_HEIGHT = 24;
const LETTER_WIDTH = 9;
const BESIDE_TEXT = 72;

type Place = { width: number; fontScale: number };

/** Whether all of a text is sure to be in sight in the composer, before it is drawn. */
export function fitsComposer(text: string, { width, fontScale }: Place): boolean {
  const lettersALine = (width - BESIDE_TEXT) / (LETTER_WIDTH * fontScale);
  const lines = text
    .split('\n')
    .reduce((sum, line) => sum + Math.max(1, Math.ceil(roomOf(line) / lettersALine)), 0);
  // Lines end with words, not at their edge: that may take one more.
  return lines < Math.floor(COMPOSER_MAX_HEIGHT / (LINE_HEIGHT * fontScale));
}
