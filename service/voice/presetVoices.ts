export type Words = { en: string; zh: string };

/** The voices of the service. Nothing here speaks: each is a tone of its own pitch. */
export const PRESET_VOICES: readonly {
  id: string;
  name: Words;
  desc: Words;
  group: string;
  pitch: number;
}[] = [
  {
    id: 'mira',
    name: { en: 'Mira', zh: '米拉' },
    desc: { en: 'Warm and calm', zh: '温暖沉稳' },
    group: 'calm',
    pitch: 220,
  },
  {
    id: 'jonas',
    name: { en: 'Jonas', zh: '乔纳斯' },
    desc: { en: 'Deep and unhurried', zh: '低沉从容' },
    group: 'calm',
    pitch: 131,
  },
  {
    id: 'ines',
    name: { en: 'Ines', zh: '伊内丝' },
    desc: { en: 'Soft, for late evenings', zh: '轻柔，适合深夜' },
    group: 'calm',
    pitch: 196,
  },
  {
    id: 'kit',
    name: { en: 'Kit', zh: '小奇' },
    desc: { en: 'Quick and cheerful', zh: '轻快开朗' },
    group: 'lively',
    pitch: 330,
  },
  {
    id: 'rosa',
    name: { en: 'Rosa', zh: '罗莎' },
    desc: { en: 'Bright and curious', zh: '明亮好奇' },
    group: 'lively',
    pitch: 294,
  },
  {
    id: 'harbour',
    name: { en: 'Harbour master', zh: '港务长' },
    desc: { en: 'Heard above any wind', zh: '风再大也听得见' },
    group: '',
    pitch: 165,
  },
];

export const VOICE_GROUPS: readonly { id: string; name: Words }[] = [
  { id: 'calm', name: { en: 'Calm', zh: '沉静' } },
  { id: 'lively', name: { en: 'Lively', zh: '活泼' } },
];

export const wordsIn = (lang: string | undefined, { en, zh }: Words) => (lang?.startsWith('zh') ? zh : en);
