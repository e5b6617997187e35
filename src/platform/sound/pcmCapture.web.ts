import type { PcmCapture } from './pcmCapture';
import { createPcmResampler } from './pcmSamples';

const CHUNK_MS = 100;

const WORKLET = `registerProcessor('samples', class extends AudioWorkletProcessor {
  process([input]) {
    if (input[0]) this.port.postMessage(input[0].slice());
    return true;
  }
});`;

/** False on pages without https, where browsers give no access to the microphone. */
export const voiceCaptureSupportsStreaming = (): boolean =>
  typeof AudioWorkletNode === 'function' && Boolean(navigator.mediaDevices);

export function createPcmCapture(onChunk: (pcm: Uint8Array) => void): PcmCapture {
  let capture: { context: AudioContext; sound: MediaStream } | null = null;
  /** Incremented by each start and stop. An outdated start releases the microphone again. */
  let latestCall = 0;

  const release = (context: AudioContext, sound: MediaStream) => {
    for (const track of sound.getTracks()) track.stop();
    void context.close();
  };

  return {
    async start() {
      const thisCall = ++latestCall;
      const sound = await navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1 } });
      const context = new AudioContext();
      const address = URL.createObjectURL(new Blob([WORKLET], { type: 'text/javascript' }));
      try {
        await context.audioWorklet.addModule(address);
      } catch (error) {
        release(context, sound);
        throw error;
      } finally {
        URL.revokeObjectURL(address);
      }
      if (thisCall !== latestCall) return release(context, sound);
      capture = { context, sound };

      const resample = createPcmResampler(context.sampleRate);
      const samplesPerChunk = (context.sampleRate * CHUNK_MS) / 1000;
      let pieces: Float32Array[] = [];
      let count = 0;
      const node = new AudioWorkletNode(context, 'samples');
      node.port.onmessage = ({ data }: MessageEvent<unknown>) => {
        if (!(data instanceof Float32Array) || thisCall !== latestCall) return;
        pieces.push(data);
        count += data.length;
        if (count < samplesPerChunk) return;
        const samples = new Float32Array(count);
        let at = 0;
        for (const piece of pieces) {
          samples.set(piece, at);
          at += piece.length;
        }
        pieces = [];
        count = 0;
        onChunk(resample(samples));
      };
      context.createMediaStreamSource(sound).connect(node);
    },
    stop() {
      latestCall += 1;
      if (capture) release(capture.context, capture.sound);
      capture = null;
    },
  };
}
