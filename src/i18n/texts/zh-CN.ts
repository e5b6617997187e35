export { TRANSLATION_ZH_CN as table } from '../keyed/zh-CN';
