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
