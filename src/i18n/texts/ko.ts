export { TRANSLATION_KO as table } from '../keyed/ko';
export { PHRASES_KO as phrases } from '../phrases/ko';
