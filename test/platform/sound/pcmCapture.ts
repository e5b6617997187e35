/** The microphone: the app hears what `speak` is given. */
let heard: ((pcm: Uint8Array) => void) | null = null;

export const speak = (pcm: Uint8Array) => heard?.(pcm);
export const voiceCaptureSupportsStreaming = () => true;

export const createPcmCapture = (onChunk: (pcm: Uint8Array) => void) => ({
  async start() {
    heard = onChunk;
  },
  stop() {
    heard = null;
  },
});
