/** Speech isn't recognised: any sound gives these words. */
const SAID: Readonly<Partial<Record<string, string>>> = {
  zh: '今天港口有多少艘船？',
  ja: '今日、港に船は何隻ありますか？',
  ko: '오늘 항구에 배가 몇 척 있나요?',
};
export const saidIn = (language: string): string =>
  SAID[language.slice(0, 2)] ?? 'How many boats are in the harbour today?';

const LOUD = 300;
const BYTES_A_STEP = 8000;
const LETTERS_A_STEP = 3;

export function isLoud(pcm: Buffer): boolean {
  for (let at = 0; at + 1 < pcm.length; at += 2) if (Math.abs(pcm.readInt16LE(at)) > LOUD) return true;
  return false;
}

export const bytesOf = (data: unknown): Buffer =>
  data instanceof ArrayBuffer || data instanceof Uint8Array
    ? Buffer.from(new Uint8Array(data))
    : Buffer.alloc(0);

/** Simulates dictation: the longer the sound, the more words. */
export function createDictation(language: string) {
  const words = saidIn(language);
  let heard = 0;
  return {
    /** False for silence. */
    hear(pcm: Buffer): boolean {
      const isSpeech = isLoud(pcm);
      if (isSpeech) heard += pcm.length;
      return isSpeech;
    },
    soFar: () => words.slice(0, Math.ceil((heard / BYTES_A_STEP) * LETTERS_A_STEP)),
    hasAll: () => (heard / BYTES_A_STEP) * LETTERS_A_STEP >= words.length,
    /** Returns all words and starts over. */
    finish(): string {
      const said = heard ? words : '';
      heard = 0;
      return said;
    },
  };
}
