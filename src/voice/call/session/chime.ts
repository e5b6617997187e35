const SAMPLE_RATE = 16_000;
const TONES = [660, 880];
const TONE_MS = 110;
/** Of at most 32,767. */
const LOUDNESS = 3500;

export const CHIME_MS = TONES.length * TONE_MS;

/** Two soft tones tell people who aren't looking at the phone that the assistant is listening. */
export function chime(): Uint8Array {
  const length = (TONE_MS * SAMPLE_RATE) / 1000;
  const samples = Int16Array.from({ length: TONES.length * length }, (_, index) => {
    const pitch = TONES[Math.floor(index / length)] ?? 0;
    const swell = Math.sin((Math.PI * (index % length)) / length);
    return LOUDNESS * swell * Math.sin((2 * Math.PI * pitch * index) / SAMPLE_RATE);
  });
  return new Uint8Array(samples.buffer);
}
