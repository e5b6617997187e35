export { TRANSLATION_PT_BR as table } from '../keyed/pt-BR';
export { PHRASES_PT_BR as phrases } from '../phrases/pt-BR';
