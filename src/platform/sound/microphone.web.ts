import type { MicrophoneAccess } from './microphone';

/**
 * Doesn't use the library, which would open the permission dialog at once and doesn't tell a refusal from a
 * missing microphone.
 */
export async function readMicrophoneAccess(): Promise<MicrophoneAccess> {
  // Some browsers tell nothing before the microphone is used.
  const known = await navigator.permissions?.query({ name: 'microphone' }).catch(() => null);
  return { granted: known?.state === 'granted', askable: known?.state !== 'denied' };
}

/** Rejects if there is no microphone, which isn't a refusal by the user. */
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
