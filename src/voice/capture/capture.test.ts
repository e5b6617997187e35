/*
 * Checks the pure parts of capture with fixed numbers: the level meter, the loudness of raw bytes,
 * the sound file header, the resampler and the release zones.
 */
import { createPcmResampler } from '@/platform/sound/pcmSamples';
import { createLevelMeter, pcmDb } from './levelMeter';
import { pcm16ToWav } from './takeFiles';
import { voiceReleaseZone } from './takeRules';

test('the meter adapts to the noise of the room and to the voice', () => {
  const meter = createLevelMeter();
  // The third -40 sets the noise to -50, the highest start value. That leaves 4 dB above noise
  // plus margin, and (4 / 20) ** 0.7 gives 0.3241.
  const levels = [-40, -40, -40, -40, -60, -20, -90].map(meter);
  expect(levels.map((level) => Number(level.toFixed(4)))).toEqual([0, 0, 0.3241, 0.3213, 0, 1, 0]);
});

test.each([
  ['nothing', new Uint8Array(0), -90],
  ['half a sample', new Uint8Array(1), -90],
  ['full scale', new Uint8Array(new Int16Array(16).fill(-32_768).buffer), 0],
])('the loudness of %s', (_, pcm, db) => {
  expect(pcmDb(pcm)).toBe(db);
});

test('the header of a sound file holds its length and sample rate', () => {
  const wav = new DataView(pcm16ToWav(new Uint8Array(12_800), 16_000).buffer);
  expect(wav.byteLength).toBe(12_844);
  // 12 836 is the whole file less 8 bytes, and 32 000 is two bytes for each of 16 000 samples.
  expect([4, 24, 28, 40].map((at) => wav.getUint32(at, true))).toEqual([12_836, 16_000, 32_000, 12_800]);
});

test('resampled sound keeps its length', () => {
  const reduce = createPcmResampler(44_100);
  let samples = 0;
  // 441 pieces of 100 samples make one second.
  for (let piece = 0; piece < 441; piece += 1) samples += reduce(new Float32Array(100).fill(0.5)).length / 2;
  expect(samples).toBeGreaterThanOrEqual(15_999);
  expect(samples).toBeLessThanOrEqual(16_000);
});

test.each([
  [100, 600, 'cancel'],
  [313, 600, 'text'],
  [200, 600, null],
  [100, 620, null],
])('letting go at %i, %i means %s', (pageX, pageY, zone) => {
  expect(voiceReleaseZone({ startY: 700, pageX, pageY, screenWidth: 400 })).toBe(zone);
});
