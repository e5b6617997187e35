export { TRANSLATION_ZH_TW as table } from '../keyed/zh-TW';
