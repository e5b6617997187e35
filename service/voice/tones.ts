/**
 * Computes sound purely from its position in time, so consecutive stretches join up without any
 * state between calls.
 */
const RATE = 16_000;
const SYLLABLE_MS = 180;
const PITCHES = [196, 220, 247, 220, 175];
const LOUDNESS = 1600;

/** Stands for speech: soft tones at 16 kHz, mono, 16 bits. */
export function tones(fromMs: number, lengthMs: number): Uint8Array<ArrayBuffer> {
  const samples = new Int16Array((lengthMs * RATE) / 1000);
  for (let place = 0; place < samples.length; place += 1) {
    const ms = fromMs + (place * 1000) / RATE;
    const pitch = PITCHES[Math.floor(ms / SYLLABLE_MS) % PITCHES.length] ?? 0;
    // Is zero at every multiple of 180 ms, so the pitch changes in silence.
    const swell = Math.sin((Math.PI * (ms % SYLLABLE_MS)) / SYLLABLE_MS);
    samples[place] = LOUDNESS * swell * Math.sin((2 * Math.PI * pitch * ms) / 1000);
  }
  return new Uint8Array(samples.buffer);
}
