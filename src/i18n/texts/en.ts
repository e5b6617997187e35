export { TRANSLATION_EN as table } from '../keyed/en';

/** Not needed: `useCopy` tables contain this language. */
export const phrases = null;
