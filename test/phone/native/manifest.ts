import { fault } from './faults';
import { declarations } from './given';

/** Permissions and services that Android requires in the manifest for these functions. */
const NEEDED: Readonly<Record<string, string>> = {
  'ExponentImagePicker.requestCameraPermissionsAsync': 'android.permission.CAMERA',
  'ExpoAudio.getRecordingPermissionsAsync': 'android.permission.RECORD_AUDIO',
  'ExpoMediaLibrary.getPermissionsAsync': 'android.permission.READ_MEDIA_IMAGES',
  'AudioPlayer.setActiveForLockScreen': '.AudioControlsService',
  'CallSound.start': '.CallService',
};

export function checkManifest(name: string) {
  const needed = NEEDED[name];
  if (needed && !declarations.manifest.includes(needed))
    fault('manifest', `${name} needs ${needed} in the manifest`);
}
