import type { PcmCapture } from './pcmCapture';
import { createPcmReducer } from './pcmSamples';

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
  let running: { context: AudioContext; sound: MediaStream } | null = null;
  /** Incremented by each start and stop. A start that was overtaken releases the microphone again. */
  let newest = 0;

  const release = (context: AudioContext, sound: MediaStream) => {
    for (const track of sound.getTracks()) track.stop();
    void context.close();
  };

  return {
    async start() {
      const mine = ++newest;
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
      if (mine !== newest) return release(context, sound);
      running = { context, sound };

      const reduce = createPcmReducer(context.sampleRate);
      const enough = (context.sampleRate * CHUNK_MS) / 1000;
      let waiting: Float32Array[] = [];
      let count = 0;
      const node = new AudioWorkletNode(context, 'samples');
      node.port.onmessage = ({ data }: MessageEvent<unknown>) => {
        if (!(data instanceof Float32Array) || mine !== newest) return;
        waiting.push(data);
        count += data.length;
        if (count < enough) return;
        const samples = new Float32Array(count);
        let at = 0;
        for (const piece of waiting) {
          samples.set(piece, at);
          at += piece.length;
        }
        waiting = [];
        count = 0;
        onChunk(reduce(samples));
      };
      context.createMediaStreamSource(sound).connect(node);
    },
    stop() {
      newest += 1;
      if (running) release(running.context, running.sound);
      running = null;
    },
  };
}
