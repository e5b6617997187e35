export { TRANSLATION_ZH_TW as table } from '../keyed/zh-TW';

/** Not needed: `useCopy` tables contain this language. */
export const phrases = null;
