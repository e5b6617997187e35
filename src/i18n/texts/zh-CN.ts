export { TRANSLATION_ZH_CN as table } from '../keyed/zh-CN';

/** Not needed: `useCopy` tables contain this language. */
export const phrases = null;
