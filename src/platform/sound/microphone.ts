import { getRecordingPermissionsAsync, requestRecordingPermissionsAsync } from 'expo-audio';
import { duringSystemDialog } from '../system/appLeft';

export type MicrophoneAccess = {
  granted: boolean;
  /** False if the system no longer shows its permission dialog. */
  askable: boolean;
};

const accessFrom = ({
  granted,
  canAskAgain,
}: {
  granted: boolean;
  canAskAgain: boolean;
}): MicrophoneAccess => ({
  granted,
  askable: canAskAgain,
});

export const readMicrophoneAccess = (): Promise<MicrophoneAccess> =>
  getRecordingPermissionsAsync().then(accessFrom);

export const requestMicrophoneAccess = (): Promise<MicrophoneAccess> =>
  duringSystemDialog(requestRecordingPermissionsAsync).then(accessFrom);
