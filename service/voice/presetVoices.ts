/**
 * Defines the texts, voices and voice groups offered for calls, and picks the text for a requested
 * language. Five languages are required in every set of words and four are optional, so English is
 * there to fall back on. Voices point to their group by id, and `wordsIn` turns a set of words
 * into one string for a language tag.
 */
export type Words = Readonly<
  Record<'en' | 'zh' | 'tw' | 'ja' | 'ko', string> & Partial<Record<'es' | 'pt' | 'id' | 'vi', string>>
>;

/** The built-in voices. Each "speaks" in tones of its own pitch. */
export const PRESET_VOICES: readonly {
  /**
   * Clients send this id back to choose a voice or hear its sample. It must not start with
   * 'clone:', or the voice routes would look for a cloned voice instead.
   */
  id: string;
  name: Words;
  desc: Words;
  /**
   * An id from `VOICE_GROUPS`, or empty for a voice outside the groups, such as 'harbour'.
   */
  group: string;
  /**
   * Frequency in hertz of the sample tone that `toneFile` makes.
   */
  pitch: number;
}[] = [
  {
    id: 'mira',
    name: { en: 'Mira', zh: '米拉', tw: '米拉', ja: 'ミラ', ko: '미라' },
    desc: {
      en: 'Warm and calm',
      zh: '温暖沉稳',
      tw: '溫暖沉穩',
      ja: '温かく落ち着いた声',
      ko: '따뜻하고 차분함',
      es: 'Cálida y tranquila',
      pt: 'Calorosa e calma',
      id: 'Hangat dan tenang',
      vi: 'Ấm áp và điềm tĩnh',
    },
    group: 'calm',
    pitch: 220,
  },
  {
    id: 'jonas',
    name: { en: 'Jonas', zh: '乔纳斯', tw: '喬納斯', ja: 'ヨナス', ko: '요나스' },
    desc: {
      en: 'Deep and unhurried',
      zh: '低沉从容',
      tw: '低沉從容',
      ja: '低くゆったりした声',
      ko: '낮고 여유로움',
      es: 'Grave y pausada',
      pt: 'Grave e sem pressa',
      id: 'Rendah dan santai',
      vi: 'Trầm và thong thả',
    },
    group: 'calm',
    pitch: 131,
  },
  {
    id: 'ines',
    name: { en: 'Ines', zh: '伊内丝', tw: '伊內絲', ja: 'イネス', ko: '이네스' },
    desc: {
      en: 'Soft, for late evenings',
      zh: '轻柔，适合深夜',
      tw: '輕柔，適合深夜',
      ja: 'やわらかく、夜更けに合う声',
      ko: '부드러워 늦은 밤에 어울림',
      es: 'Suave, para la noche',
      pt: 'Suave, para o fim da noite',
      id: 'Lembut, untuk larut malam',
      vi: 'Nhẹ nhàng, hợp đêm khuya',
    },
    group: 'calm',
    pitch: 196,
  },
  {
    id: 'kit',
    name: { en: 'Kit', zh: '小奇', tw: '小奇', ja: 'キット', ko: '키트' },
    desc: {
      en: 'Quick and cheerful',
      zh: '轻快开朗',
      tw: '輕快開朗',
      ja: '軽快で明るい声',
      ko: '경쾌하고 밝음',
      es: 'Ágil y alegre',
      pt: 'Ágil e animada',
      id: 'Lincah dan ceria',
      vi: 'Nhanh nhẹn, vui tươi',
    },
    group: 'lively',
    pitch: 330,
  },
  {
    id: 'rosa',
    name: { en: 'Rosa', zh: '罗莎', tw: '羅莎', ja: 'ローザ', ko: '로사' },
    desc: {
      en: 'Bright and curious',
      zh: '明亮好奇',
      tw: '明亮好奇',
      ja: '明るく好奇心のある声',
      ko: '밝고 호기심 많음',
      es: 'Alegre y curiosa',
      pt: 'Alegre e curiosa',
      id: 'Cerah, ingin tahu',
      vi: 'Tươi sáng, tò mò',
    },
    group: 'lively',
    pitch: 294,
  },
  {
    id: 'harbour',
    name: {
      en: 'Harbour master',
      zh: '港务长',
      tw: '港務長',
      ja: '港長',
      ko: '항만장',
      es: 'Capitán de puerto',
      pt: 'Capitão do porto',
      id: 'Syahbandar',
      vi: 'Cảng trưởng',
    },
    desc: {
      en: 'Heard above any wind',
      zh: '风再大也听得见',
      tw: '風再大也聽得見',
      ja: 'どんな風でも聞こえる声',
      ko: '어떤 바람에도 잘 들림',
      es: 'Se oye con el viento',
      pt: 'Vence qualquer vento',
      id: 'Terdengar di angin',
      vi: 'Gió nào cũng nghe rõ',
    },
    group: '',
    pitch: 165,
  },
];

/**
 * A new group needs an entry here as well as voices that carry its id, since nothing links the two
 * lists at compile time.
 */
export const VOICE_GROUPS: readonly { id: string; name: Words }[] = [
  {
    id: 'calm',
    name: {
      en: 'Calm',
      zh: '沉静',
      tw: '沉靜',
      ja: '落ち着き',
      ko: '차분함',
      es: 'Tranquilas',
      pt: 'Calmas',
      id: 'Tenang',
      vi: 'Điềm tĩnh',
    },
  },
  {
    id: 'lively',
    name: {
      en: 'Lively',
      zh: '活泼',
      tw: '活潑',
      ja: '快活',
      ko: '활발함',
      es: 'Animadas',
      pt: 'Animadas',
      id: 'Ceria',
      vi: 'Sôi nổi',
    },
  },
];

/**
 * Looks at own keys only. With a plain `in`, a tag such as 'constructor' would match an inherited
 * member and a function would be returned as text.
 */
const isWritten = (code: string, words: Words): code is keyof Words => Object.hasOwn(words, code);

export function wordsIn(lang: string | undefined, words: Words): string {
  // Traditional Chinese is stored under `tw`, which the general rule below can't reach from this
  // tag: it would cut 'zh-TW' to 'zh'.
  if (lang === 'zh-TW') return words.tw;
  // Keeps the part before the first hyphen, so 'pt-BR' becomes 'pt'. A missing tag becomes an
  // empty string, which matches no key and ends in English.
  const [language = ''] = lang?.split('-') ?? [];
  return (isWritten(language, words) && words[language]) || words.en;
}
