import { memoizeText } from './memoizeText';

/** Letters that nobody can tell from the plain ones, most of them out of Unicode's list of confusable signs. */
const LOOK_LIKE = {
  a: 'ΛᗩɑΑαАаᎪᗅꓮᴀ',
  b: 'ƄΒВЬᏏᏴᑲᖯᗷꓐꞴʙ',
  c: 'ςСсᏟᴄⲤⲥꓚꮯ',
  d: 'ԁᎠᏧᑯᗞᗪꓒꓓᴅ',
  e: 'ΣƐɛЄєᕮɆɇΕЕеҽᎬⴹꓰꬲᴇ',
  f: 'ϜքᖴẝꓝꞘꞙꬵꜰ',
  g: 'ƍɡԌցᏀᏳᶃꓖɢ',
  h: 'ΗНһհᎻᏂᕼⲎꓧʜ',
  i: 'ıɩɪιіӏᎥꙇꭵ',
  j: 'ͿϳЈјᎫᒍꓙꞲᴊ',
  k: 'ΚКᏦⲔꓗᴋ',
  l: 'ƖǀΙІӀᏞᒪⲒⳐⵏꓡꓲʟ',
  m: 'мΜϺМᎷᗰⲘꓟᴍ',
  n: 'ΝոռⲚꓠɴ',
  o: 'ΟοσОоՕօᴏᴑⲞⲟⵔꓳꬽ०০੦૦୦௦౦೦൦๐໐၀ዐჿ𐐬𐓪',
  p: 'ΡρРрᏢᑭⲢⲣꓑᴘ',
  q: 'ᑫԛգզⵕǫꞯϘϙꝖꝗꝘꝙɊɋ',
  r: 'ƦгᎡᏒᖇᴦⲅꓣꭇꭈꮁʀ',
  s: 'ƽЅѕՏᏕᏚꓢꜱꮪ',
  t: 'ΤТᎢⲦꓔᴛ',
  u: 'ʋυՍսᑌᴜꓴꞟꭎꭒ',
  v: 'νѴѵᏙᐯᴠⴸꓦꮩ',
  w: 'ɯѡԜԝաᎳᏔᴡꓪꮃ',
  x: 'ΧХхᕁᕽ᙭᙮ⲬⵝꓫꞳ',
  y: 'ɣʏΥγУуҮүᎩᎽᶌỿⲨꓬꭚ',
  z: 'ΖᏃᴢꓜꮓ',
};

const LATIN: ReadonlyMap<string, string> = new Map(
  Object.entries(LOOK_LIKE).flatMap(([latin, others]) =>
    Array.from(others, (other) => [other, latin] as const),
  ),
);

/** Capitals in discs, in boxes, and those that flags are made of. */
const BOXED = [0x1f150, 0x1f170, 0x1f1e6];

function boxedLetter(sign: string): string | undefined {
  const code = sign.codePointAt(0) ?? 0;
  const first = BOXED.find((start) => code >= start && code < start + 26);
  return first === undefined ? undefined : String.fromCharCode(0x61 + code - first);
}

/** With an accent, as "Ё". */
const accented = (sign: string) =>
  sign > '\x7f' ? LATIN.get(sign.normalize('NFKD').replace(/\p{M}/gu, '')) : undefined;

/** Whether a text is made of the letters that others are taken for. */
const IS_PLAIN = /^[\0-\x7f]*$/;

/** A text in the plain letters that a reader takes it for. */
export const asItLooks = (text: string): string =>
  IS_PLAIN.test(text)
    ? text.toLowerCase()
    : Array.from(text.normalize('NFKC'), (letter) => {
        const small = letter.toLowerCase();
        return LATIN.get(letter) ?? LATIN.get(small) ?? boxedLetter(letter) ?? accented(letter) ?? small;
      }).join('');

/** Without accents; "I" and "l" are the same stroke in most fonts. */
export const plainLetters = memoizeText((text) =>
  asItLooks(text).normalize('NFKD').replace(/\p{M}/gu, '').replace(/[i1|]/g, 'l'),
);
