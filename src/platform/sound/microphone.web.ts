import { requestRecordingPermissionsAsync } from 'expo-audio';
import type { MicrophoneAccess } from './microphone';

/** The library would ask the user right away, and never says that a browser asks no more. */
export async function readMicrophoneAccess(): Promise<MicrophoneAccess> {
  // Some browsers can't tell before the microphone is used.
  const known = await navigator.permissions?.query({ name: 'microphone' }).catch(() => null);
  return { granted: known?.state === 'granted', askable: known?.state !== 'denied' };
}

export const requestMicrophoneAccess = (): Promise<MicrophoneAccess> =>
  requestRecordingPermissionsAsync().then(({ granted }) => ({ granted, askable: true }));
