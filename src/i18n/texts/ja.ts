export { TRANSLATION_JA as table } from '../keyed/ja';
export { PHRASES_JA as phrases } from '../phrases/ja';
