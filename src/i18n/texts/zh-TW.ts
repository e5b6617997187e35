export { TRANSLATION_ZH_TW as table } from '../keyed/zh-TW';

/** Screens write out what they keep beside themselves. */
export const phrases = null;
