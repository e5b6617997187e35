/** Letters of other scripts that nobody can tell from Latin ones, out of Unicode's list of confusable signs. */
const LOOK_LIKE = {
  a: 'ɑΑαАаᎪᗅꓮ',
  b: 'ƄΒВЬᏏᏴᑲᖯᗷꓐꞴ',
  c: 'СсᏟᴄⲤⲥꓚꮯ',
  d: 'ԁᎠᏧᑯᗞᗪꓒꓓ',
  e: 'ΕЕеҽᎬⴹꓰꬲ',
  f: 'ϜքᖴẝꓝꞘꞙꬵ',
  g: 'ƍɡԌցᏀᏳᶃꓖ',
  h: 'ΗНһհᎻᏂᕼⲎꓧ',
  i: 'ıɩɪιіӏᎥꙇꭵ',
  j: 'ͿϳЈјᎫᒍꓙꞲ',
  k: 'ΚКᏦⲔꓗ',
  l: 'ƖǀΙІӀᏞᒪⲒⳐⵏꓡꓲ',
  m: 'ΜϺМᎷᗰⲘꓟ',
  n: 'ΝոռⲚꓠ',
  o: 'ΟοσОоՕօᴏᴑⲞⲟⵔꓳꬽ',
  p: 'ΡρРрᏢᑭⲢⲣꓑ',
  q: 'ԛգզⵕ',
  r: 'ƦгᎡᏒᖇᴦⲅꓣꭇꭈꮁ',
  s: 'ƽЅѕՏᏕᏚꓢꜱꮪ',
  t: 'ΤТᎢⲦꓔ',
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

/** A text in the plain letters that a reader takes it for. */
export const asItLooks = (text: string): string =>
  Array.from(text.normalize('NFKC'), (letter) => LATIN.get(letter) ?? letter)
    .join('')
    .toLowerCase();
