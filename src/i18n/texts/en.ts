export { TRANSLATION_EN as table } from '../keyed/en';

/** Screens write out what they keep beside themselves. */
export const phrases = null;
