import { memoizeText } from './memoizeText';
import { TWIN_LETTERS } from './twinLetters';

const lookOf = new Map(
  TWIN_LETTERS.split(' ').flatMap((group) => {
    const [look = '', signs = ''] = group.split('=');
    return Array.from(signs, (sign) => [sign, look] as const);
  }),
);

/** Names with the same one look the same in most fonts. */
export const skeleton = memoizeText((name) =>
  Array.from(name.normalize('NFKD'), (sign) => lookOf.get(sign) ?? sign)
    .join('')
    .normalize('NFD'),
);
