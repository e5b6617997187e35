import { AudioModule } from 'expo-audio';
import { createPcmResampler, PCM_RATE } from './pcmSamples';

export type PcmCapture = { start(): Promise<void>; stop(): void };

export const voiceCaptureSupportsStreaming = (): boolean => true;

const SAMPLE_BYTES = 2;

function floatSamples(data: ArrayBuffer, channels: number): Float32Array {
  const view = new DataView(data);
  const frameBytes = SAMPLE_BYTES * channels;
  const samples = new Float32Array(Math.floor(data.byteLength / frameBytes));
  for (let index = 0; index < samples.length; index += 1)
    samples[index] = view.getInt16(index * frameBytes, true) / 32_768;
  return samples;
}

export function createPcmCapture(onChunk: (pcm: Uint8Array) => void): PcmCapture {
  const stream = new AudioModule.AudioStream({ sampleRate: PCM_RATE, channels: 1, encoding: 'int16' });
  // Some phones deliver another sample rate than requested.
  let resampler: { rate: number; reduce: ReturnType<typeof createPcmResampler> } | null = null;
  stream.addListener('audioStreamBuffer', ({ data, sampleRate, channels }) => {
    if (sampleRate === PCM_RATE && channels === 1) return onChunk(new Uint8Array(data));
    if (resampler?.rate !== sampleRate)
      resampler = { rate: sampleRate, reduce: createPcmResampler(sampleRate) };
    onChunk(resampler.reduce(floatSamples(data, channels)));
  });
  let isWanted = false;
  return {
    async start() {
      isWanted = true;
      await stream.start();
      // `stop` has no effect on a stream that is still opening.
      if (!isWanted) stream.stop();
    },
    stop() {
      isWanted = false;
      stream.stop();
    },
  };
}
