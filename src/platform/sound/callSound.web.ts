import { shareBrowserScreen } from '@/platform/screen/browserScreen';
import type { CallSound, CallSoundEvents, CallSoundOptions } from './callSoundTypes';
import { createPcmCapture, voiceCaptureSupportsStreaming } from './pcmCapture';
import { PCM_RATE } from './pcmSamples';

export const voiceCallSupported = voiceCaptureSupportsStreaming;

export const screenShareSupported = (): boolean =>
  typeof navigator.mediaDevices?.getDisplayMedia === 'function';

export const voiceCallCanRunInBackground = (): boolean => true;

/** Delay before playback when the queue is empty, so that the next piece arrives in time. */
const BUFFER_SECONDS = 0.05;

function samplesOf(pcm: Uint8Array): Float32Array<ArrayBuffer> {
  const view = new DataView(pcm.buffer, pcm.byteOffset, pcm.byteLength);
  const samples = new Float32Array(Math.floor(pcm.byteLength / 2));
  for (let index = 0; index < samples.length; index += 1)
    samples[index] = view.getInt16(index * 2, true) / 32_768;
  return samples;
}

/** Browsers cancel the echo of the page's own sound, so `hearsItself` is always false. */
export async function openCallSound(_: CallSoundOptions, events: CallSoundEvents): Promise<CallSound> {
  const capture = createPcmCapture((pcm) => events.onHeard(pcm, false));
  const context = new AudioContext();
  const sources = new Set<AudioBufferSourceNode>();
  let queueEndsAt = 0;
  let stopSharing = () => {};

  const close = () => {
    stopSharing();
    capture.stop();
    void context.close();
  };
  try {
    await capture.start();
  } catch (error) {
    close();
    throw error;
  }

  return {
    background: true,
    play(pcm) {
      const samples = samplesOf(pcm);
      if (!samples.length) return;
      const buffer = context.createBuffer(1, samples.length, PCM_RATE);
      buffer.copyToChannel(samples, 0);
      const source = context.createBufferSource();
      source.buffer = buffer;
      source.connect(context.destination);
      source.onended = () => sources.delete(source);
      sources.add(source);
      const startsAt = Math.max(queueEndsAt, context.currentTime + BUFFER_SECONDS);
      source.start(startsAt);
      queueEndsAt = startsAt + buffer.duration;
    },
    clearQueue() {
      for (const source of sources) source.stop();
      sources.clear();
      queueEndsAt = 0;
    },
    queuedMs: () => Math.max(0, (queueEndsAt - context.currentTime) * 1000),
    async shareScreen(onPicture, onEnd) {
      stopSharing();
      const sharing = await shareBrowserScreen(onPicture, onEnd);
      stopSharing = sharing ?? (() => {});
      return sharing !== null;
    },
    stopSharing: () => stopSharing(),
    close,
  };
}
