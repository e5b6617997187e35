import type { Face } from './drawFace';
import type { Words } from './presetVoices';

type PresetAvatar = { id: string; name: Words; desc: Words; voice: string; face: Face };

/** The people whom a video call may show. */
export const PRESET_AVATARS: readonly PresetAvatar[] = [
  {
    id: 'lena',
    name: { en: 'Lena', zh: '蕾娜' },
    desc: { en: 'A calm companion who takes her time', zh: '沉稳的伙伴，从不着急' },
    voice: 'mira',
    face: { skin: '#f0c8a8', hair: '#5a3825', shirt: '#2f6db5', wall: '#dcebfa' },
  },
  {
    id: 'tomas',
    name: { en: 'Tomas', zh: '托马斯' },
    desc: { en: 'Explains things plainly', zh: '讲解清楚明白' },
    voice: 'jonas',
    face: { skin: '#c99470', hair: '#1f1a17', shirt: '#3d5a4c', wall: '#e7e2d4' },
  },
  {
    id: 'yuki',
    name: { en: 'Yuki', zh: '小雪' },
    desc: { en: 'Cheerful from the first word', zh: '一开口就让人开心' },
    voice: 'kit',
    face: { skin: '#f5d5bd', hair: '#2b2230', shirt: '#c2456b', wall: '#fbe6ec' },
  },
  {
    id: 'omar',
    name: { en: 'Omar', zh: '奥马尔' },
    desc: { en: 'Knows every harbour', zh: '熟悉每一个港口' },
    voice: 'harbour',
    face: { skin: '#9a6848', hair: '#3a3a3f', shirt: '#d08a2e', wall: '#d6e4de' },
  },
];
