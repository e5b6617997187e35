import type { MicrophoneAccess } from './microphone';

/** The library would open the permission dialog at once, and reports a missing microphone as a refusal. */
export async function readMicrophoneAccess(): Promise<MicrophoneAccess> {
  // Some browsers don't know this permission.
  const known = await navigator.permissions?.query({ name: 'microphone' }).catch(() => null);
  return { granted: known?.state === 'granted', askable: known?.state !== 'denied' };
}

/** Rejects if there is no microphone. */
export async function requestMicrophoneAccess(): Promise<MicrophoneAccess> {
  try {
    const sound = await navigator.mediaDevices.getUserMedia({ audio: true });
    for (const track of sound.getTracks()) track.stop();
    return { granted: true, askable: true };
  } catch (error) {
    if (error instanceof DOMException && error.name === 'NotAllowedError')
      return { granted: false, askable: true };
    throw error;
  }
}
