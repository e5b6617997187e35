/*
 * Holds the built-in avatars as constant data: translated words, a voice and the colours of a
 * drawn face. The entries refer to voices by id and contain no sound or picture themselves. Their
 * texts have the shape that `wordsIn` reads, so a language without a translation falls back to
 * English.
 */
import type { Face } from './drawFace';
import type { Words } from './presetVoices';

/**
 * `voice` is a plain string, so the compiler doesn't check it. It has to equal an id in
 * `PRESET_VOICES`, as 'mira' does for Lena; a misspelt id would still compile.
 */
type PresetAvatar = { id: string; name: Words; desc: Words; voice: string; face: Face };

/**
 * The names leave out Spanish, Portuguese, Indonesian and Vietnamese, which `Words` permits:
 * `wordsIn('es', name)` gives 'Lena', while the description does have its own Spanish text.
 */
export const PRESET_AVATARS: readonly PresetAvatar[] = [
  {
    id: 'lena',
    name: { en: 'Lena', zh: '蕾娜', tw: '蕾娜', ja: 'レナ', ko: '레나' },
    desc: {
      en: 'A calm companion who takes her time',
      zh: '沉稳的伙伴，从不着急',
      tw: '沉穩的夥伴，從不著急',
      ja: '落ち着いた、せかさない相手',
      ko: '차분하고 서두르지 않는 친구',
      es: 'Una compañera tranquila, sin prisas',
      pt: 'Uma companhia calma, sem pressa',
      id: 'Teman tenang yang tak terburu-buru',
      vi: 'Người bạn điềm tĩnh, không vội vã',
    },
    voice: 'mira',
    face: { skin: '#f0c8a8', hair: '#5a3825', shirt: '#2f6db5', wall: '#dcebfa' },
  },
  {
    id: 'tomas',
    name: { en: 'Tomas', zh: '托马斯', tw: '湯瑪斯', ja: 'トーマス', ko: '토마스' },
    desc: {
      en: 'Explains things plainly',
      zh: '讲解清楚明白',
      tw: '講解清楚明白',
      ja: 'わかりやすく説明します',
      ko: '알기 쉽게 설명해요',
      es: 'Explica todo con claridad',
      pt: 'Explica tudo com clareza',
      id: 'Menjelaskan dengan jelas',
      vi: 'Giải thích dễ hiểu',
    },
    voice: 'jonas',
    face: { skin: '#c99470', hair: '#1f1a17', shirt: '#3d5a4c', wall: '#e7e2d4' },
  },
  {
    id: 'yuki',
    name: { en: 'Yuki', zh: '小雪', tw: '小雪', ja: 'ユキ', ko: '유키' },
    desc: {
      en: 'Cheerful from the first word',
      zh: '一开口就让人开心',
      tw: '一開口就讓人開心',
      ja: '話し始めから明るい',
      ko: '첫마디부터 밝아요',
      es: 'Alegre desde la primera palabra',
      pt: 'Alegre desde a primeira palavra',
      id: 'Ceria sejak kata pertama',
      vi: 'Vui vẻ từ câu đầu tiên',
    },
    voice: 'kit',
    face: { skin: '#f5d5bd', hair: '#2b2230', shirt: '#c2456b', wall: '#fbe6ec' },
  },
  {
    id: 'omar',
    name: { en: 'Omar', zh: '奥马尔', tw: '奧馬爾', ja: 'オマール', ko: '오마르' },
    desc: {
      en: 'Knows every harbour',
      zh: '熟悉每一个港口',
      tw: '熟悉每一個港口',
      ja: 'どの港にも詳しい',
      ko: '모든 항구를 알아요',
      es: 'Conoce todos los puertos',
      pt: 'Conhece todos os portos',
      id: 'Mengenal semua pelabuhan',
      vi: 'Biết mọi bến cảng',
    },
    voice: 'harbour',
    face: { skin: '#9a6848', hair: '#3a3a3f', shirt: '#d08a2e', wall: '#d6e4de' },
  },
];
