export { TRANSLATION_EN as table } from '../keyed/en';
