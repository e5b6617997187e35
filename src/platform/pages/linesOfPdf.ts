/**
 * Within a script. Browsers save Arabic, and Hebrew beside numbers, as they draw it: from left to right, letter by letter,
 * each in the form that it has in its word. Only lines that can't be read as they come are put in order.
 */
export const IN_READING_ORDER = String.raw`
const FROM_RIGHT = /(?=\p{L})[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/u;
const DRAWN_FORMS = /[\ufb50-\ufdff\ufe70-\ufefc]+/g;
const OTHER_SIDE = { '(': ')', ')': '(', '[': ']', ']': '[', '«': '»', '»': '«' };
/** A stop or half of a pair of brackets, beside words or numbers that are drawn with it. */
const LOOSE_SIGN = /^([.,:;!?]|\((?!.*\)))|^([^(]*)(\))$/;

const kindOf = (text) => (FROM_RIGHT.test(text) ? 'R' : /\p{L}/u.test(text) ? 'L' : /[\p{N}+]/u.test(text) ? 'N' : '-');
const sizeOf = ({ transform: [a, b] }) => Math.hypot(a, b);
const way = (from, { transform: [, , , , x, y] }) => {
  const [a, b, , , left, top] = from.transform;
  return ((x - left) * a + (y - top) * b) / sizeOf(from);
};

function goesOn(last, next) {
  const gap = (way(last, next) - last.width) / sizeOf(last);
  const isColumn = next.str === ' ' && next.width > 2 * sizeOf(last);
  // Signs have no width, and come before the letter that they stand above.
  return !last.hasEOL && next.str !== '' && !isColumn && gap > (last.width ? -0.4 : -1) && gap < 1;
}

/** Foreign words and numbers in it stay as they are seen. */
function turn(pieces, kinds) {
  const parts = Array.from(kinds.matchAll(/[LN](?:[^R]*[LN])?|./g), ({ 0: part, index }) => {
    const text = pieces.slice(index, index + part.length).join('');
    return /[LN]/.test(part) ? text : text.replace(/[()[\]«»]/g, (sign) => OTHER_SIDE[sign]);
  });
  // The library puts the gap before a word behind the signs above its last letter.
  return parts.reverse().join('').replace(/ (\p{M}+)/gu, '$1 ');
}

function shareFromRight(items) {
  const letters = items.map(({ str }) => str).join('').match(/\p{L}/gu) ?? [];
  return letters.filter((letter) => FROM_RIGHT.test(letter)).length / letters.length;
}

/** The library leaves it out before what stands further left, as the next cell of an Arabic table does. */
function gapBefore(line, before) {
  const last = line.at(-1);
  if (!before || before.at(-1).hasEOL || !last.str) return [];
  const width = -way(before[0], last) - last.width;
  const [a, b, c, d, x, y] = last.transform;
  const share = last.width / sizeOf(last);
  const transform = [a, b, c, d, x + a * share, y + b * share];
  return width > 0.1 * sizeOf(last) ? [{ ...last, str: ' ', width, transform, hasEOL: false }] : [];
}

function inReadingOrder(items) {
  const shareOfPage = shareFromRight(items);
  const lines = [];
  for (const item of items) {
    const line = lines.at(-1);
    if (line && goesOn(line.at(-1), item)) line.push(item);
    else lines.push([item]);
  }
  const spaced = lines.flatMap((line, place) => [gapBefore(line, lines[place - 1]), line]);
  const ordered = spaced.flatMap((line) => {
    const [first, last] = [line[0], line.at(-1)];
    const pieces = line
      .filter(({ str, width }) => str !== ' ' || width > 0.1 * sizeOf(first))
      .flatMap(({ str }) => (FROM_RIGHT.test(str) ? str : str.replace(/^ (?=\p{M})/u, '').split(LOOSE_SIGN).filter(Boolean)));
    const kinds = pieces.map(kindOf).join('');
    if (!/R[^L]*R/.test(kinds)) return line;
    // The wrong way round, “Acme pays Beta” would say the opposite: what the page doesn't make clear stays.
    const share = shareFromRight(line);
    const isTurned = !kinds.includes('L') || (shareOfPage > 0.7 && share > 0.3);
    if (!isTurned && Math.max(shareOfPage, share) > 0.3) return line;
    const parts = kinds.matchAll(isTurned ? /.+/g : /R(?:[^L]*R)?|[^R]+/g);
    const read = Array.from(parts, ({ 0: part, index }) => {
      const own = pieces.slice(index, index + part.length);
      return part.length > 1 && part.includes('R') ? turn(own, part) : own.join('');
    });
    const width = way(first, last) + last.width;
    return { ...first, str: read.join(''), width, dir: isTurned ? 'rtl' : 'ltr', hasEOL: last.hasEOL };
  });
  return ordered.map((item) => ({ ...item, str: item.str.replace(DRAWN_FORMS, (forms) => forms.normalize('NFKC')) }));
}`;
