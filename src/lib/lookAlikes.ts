import { memoizeText } from './memoizeText';

/** Letters that nobody can tell from the plain ones, most of them out of Unicode's list of confusable signs. */
const LOOK_LIKE = {
  a: 'ΛᗩɑΑαАаᎪᗅꓮᴀ',
  b: 'ƄΒВЬᏏᏴᑲᖯᗷꓐꞴʙ',
  c: 'ςСсᏟᴄⲤⲥꓚꮯ',
  d: 'ԁᎠᏧᑯᗞᗪꓒꓓᴅ',
  e: '€ΣƐɛЄєᕮɆɇΕЕеҽᎬⴹꓰꬲᴇ',
  f: 'ϜքᖴẝꓝꞘꞙꬵꜰ',
  g: 'ƍɡԌցᏀᏳᶃꓖɢ',
  h: 'ΗНһհᎻᏂᕼⲎꓧʜ',
  i: 'ıɩɪιіӏᎥꙇꭵ',
  j: 'ͿϳЈјᎫᒍꓙꞲᴊ',
  k: 'ΚКᏦⲔꓗᴋ',
  l: 'ƖǀΙІӀԼᏞᒪⲒⳐⵏꓡꓲʟᄂ∟',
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
  ي: 'ىی',
  ك: 'ک',
  ه: 'ھہە',
};

const LATIN: ReadonlyMap<string, string> = new Map(
  Object.entries(LOOK_LIKE).flatMap(([latin, others]) =>
    Array.from(others, (other) => [other, latin] as const),
  ),
);

/** Chinese letters, each before its sign as a part of others, where Unicode doesn't tell that they are the same. */
export const RADICALS =
  '卜⺊ 兀⺎ 巳⺒ 幺⺓ 民⺠ 虎⻁ 西⻄ 见⻅ 角⻆ 贝⻉ 车⻋ 長⻑ 长⻓ 门⻔ 青⻘ 韦⻙ 页⻚ 风⻛ 飞⻜ 食⻝ ' +
  '马⻢ 骨⻣ 鬼⻤ 鱼⻥ 鸟⻦ 卤⻧ 麦⻨ 黄⻩ 黾⻪ 斉⻫ 齐⻬ 歯⻭ 齿⻮ 竜⻯ 龙⻰ 龜⻱ 亀⻲';

/**
 * Each letter before those that pass for it: with other accents, Japanese ones, parts and other forms of Chinese ones, and
 * those in which only a stroke differs.
 */
const TWINS = [
  'đÐƉ əǝә şș ţț ğǧ ăǎ',
  '一ー 二ニ 八ハ 力カ 千チ 卜ト 口ロ 夕タ 工エ 才オ ヘへ ベべ ペぺ ム厶',
  RADICALS,
  '未末 土士 己已巳⺒ 日曰 戌戍 青靑 黄黃',
  '高髙 德徳 晓哓 福褔 国囯 任仼 郎郞 健徤 佳徍 熙煕 炯烔 颖颍 昭眧 肇肈 津冿 瞳曈 映咉 廉亷 乾亁 妹妺 柏桕 椿樁',
  '明眀 景㬌 曦䂀 皓晧 暖暧 潔㓗 嫻嫺 穎頴 橋穚 藤蕂 凌淩 清凊 桂挂 梅挴 春舂 顾頋',
  '奥奧 侠俠 别別 晚晩 黑黒 姬姫 尔尓 舍舎 研硏 查査 虚虛 莱萊 穗穂 匀勻 市巿 彝彜 藏蔵 概槪 俱倶',
  '吉𠮷 崎﨑嵜 邊邉 濱濵 富冨 柳栁 桑桒 吴吳 吕呂 温溫 清淸 真眞 曾曽 彦彥 恒恆 悦悅 强強',
];

const TWIN_OF: ReadonlyMap<string, string> = new Map(
  TWINS.join(' ')
    .split(' ')
    .flatMap(([letter = '', ...others]) => others.map((other) => [other, letter] as const)),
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

export function lookOf(letter: string): string {
  const small = letter.toLowerCase();
  const latin = LATIN.get(letter) ?? LATIN.get(small) ?? boxedLetter(letter) ?? accented(letter);
  return latin ?? TWIN_OF.get(letter) ?? TWIN_OF.get(small) ?? small;
}

/** A text in the plain letters that a reader takes it for. */
export const asItLooks = (text: string): string =>
  IS_PLAIN.test(text) ? text.toLowerCase() : Array.from(text.normalize('NFKC'), lookOf).join('');

/** In most fonts, a capital "I" and a small "L" are mere strokes, as these are. */
export const STROKES = '1|ǀ∣׀│丨ا';
const LIKE_L = new RegExp(`[i${STROKES}]`, 'g');

/** Without accents; "I" and "l" are the same. */
export const plainLetters = memoizeText((text) =>
  asItLooks(text).normalize('NFKD').replace(/\p{M}/gu, '').replace(LIKE_L, 'l'),
);
