export { TRANSLATION_ZH_CN as table } from '../keyed/zh-CN';

/** Screens write out what they keep beside themselves. */
export const phrases = null;
