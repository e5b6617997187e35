export { TRANSLATION_ID as table } from '../keyed/id';
export { PHRASES_ID as phrases } from '../phrases/id';
