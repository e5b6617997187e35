import type { MicrophoneAccess } from './microphone';

/** The library would ask the user right away, and never says that a browser asks no more, or found no microphone. */
export async function readMicrophoneAccess(): Promise<MicrophoneAccess> {
  // Some browsers can't tell before the microphone is used.
  const known = await navigator.permissions?.query({ name: 'microphone' }).catch(() => null);
  return { granted: known?.state === 'granted', askable: known?.state !== 'denied' };
}

/** Fails where there is no microphone: nobody was asked then, and nobody has refused. */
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
