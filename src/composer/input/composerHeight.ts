import { clamp } from '@/lib/clamp';

export const COMPOSER_MIN_HEIGHT = 38;
export const COMPOSER_MAX_HEIGHT = 180;
/** From this height on, a button opens the full-screen editor. */
export const COMPOSER_EXPAND_AT = 98;

/** Two heights that look the same. Changing from one to the other makes Android measure the text again. */
export const composerMaxHeight = (flip: boolean): number =>
  flip ? COMPOSER_MAX_HEIGHT - 0.01 : COMPOSER_MAX_HEIGHT;

export const composerHeightFromContent = (height: number): number =>
  Number.isFinite(height)
    ? clamp(Math.ceil(height), COMPOSER_MIN_HEIGHT, COMPOSER_MAX_HEIGHT)
    : COMPOSER_MIN_HEIGHT;

export const composerHeightForDraft = (text: string, contentHeight: number): number =>
  text ? composerHeightFromContent(contentHeight) : COMPOSER_MIN_HEIGHT;
