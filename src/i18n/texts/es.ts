export { TRANSLATION_ES as table } from '../keyed/es';
export { PHRASES_ES as phrases } from '../phrases/es';
