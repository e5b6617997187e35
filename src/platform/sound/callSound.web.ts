import { shareBrowserScreen } from '@/platform/screen/browserScreen';
import type { CallSound, CallSoundEvents, CallSoundOptions } from './callSoundTypes';
import { createPcmCapture, voiceCaptureSupportsStreaming } from './pcmCapture';
import { PCM_RATE } from './pcmSamples';

export const voiceCallSupported = voiceCaptureSupportsStreaming;

export const screenShareSupported = (): boolean =>
  typeof navigator.mediaDevices?.getDisplayMedia === 'function';

export const voiceCallCanRunInBackground = (): boolean => true;

/** Delay before playback when the queue is empty, so that the next piece arrives in time. */
const LEAD_SECONDS = 0.05;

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
  const speaker = new AudioContext();
  const sources = new Set<AudioBufferSourceNode>();
  let endsAt = 0;
  let stopScreen = () => {};

  const close = () => {
    stopScreen();
    capture.stop();
    void speaker.close();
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
      const buffer = speaker.createBuffer(1, samples.length, PCM_RATE);
      buffer.copyToChannel(samples, 0);
      const source = speaker.createBufferSource();
      source.buffer = buffer;
      source.connect(speaker.destination);
      source.onended = () => sources.delete(source);
      sources.add(source);
      const startsAt = Math.max(endsAt, speaker.currentTime + LEAD_SECONDS);
      source.start(startsAt);
      endsAt = startsAt + buffer.duration;
    },
    hush() {
      for (const source of sources) source.stop();
      sources.clear();
      endsAt = 0;
    },
    waitingMs: () => Math.max(0, (endsAt - speaker.currentTime) * 1000),
    async shareScreen(onPicture, onEnd) {
      stopScreen();
      const sharing = await shareBrowserScreen(onPicture, onEnd);
      stopScreen = sharing ?? (() => {});
      return sharing !== null;
    },
    stopSharing: () => stopScreen(),
    close,
  };
}
