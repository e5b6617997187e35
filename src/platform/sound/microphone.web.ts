import type { MicrophoneAccess } from './microphone';

/** The library would open the permission dialog at once, and reports a missing microphone as a refusal. */
export async function readMicrophoneAccess(): Promise<MicrophoneAccess> {
  // Some browsers don't know this permission.
  const permission = await navigator.permissions?.query({ name: 'microphone' }).catch(() => null);
  return { granted: permission?.state === 'granted', askable: permission?.state !== 'denied' };
}

/** Rejects if there is no microphone. */
export async function requestMicrophoneAccess(): Promise<MicrophoneAccess> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
    for (const track of stream.getTracks()) track.stop();
    return { granted: true, askable: true };
  } catch (error) {
    if (error instanceof DOMException && error.name === 'NotAllowedError')
      return { granted: false, askable: true };
    throw error;
  }
}
