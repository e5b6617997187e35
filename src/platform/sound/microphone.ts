import { getRecordingPermissionsAsync, requestRecordingPermissionsAsync } from 'expo-audio';

export type MicrophoneAccess = {
  granted: boolean;
  /** The system would still show its question. */
  askable: boolean;
};

const access = ({ granted, canAskAgain }: { granted: boolean; canAskAgain: boolean }): MicrophoneAccess => ({
  granted,
  askable: canAskAgain,
});

export const readMicrophoneAccess = (): Promise<MicrophoneAccess> =>
  getRecordingPermissionsAsync().then(access);

export const requestMicrophoneAccess = (): Promise<MicrophoneAccess> =>
  requestRecordingPermissionsAsync().then(access);
