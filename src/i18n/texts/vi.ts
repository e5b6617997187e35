export { TRANSLATION_VI as table } from '../keyed/vi';
export { PHRASES_VI as phrases } from '../phrases/vi';
