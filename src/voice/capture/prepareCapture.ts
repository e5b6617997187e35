import { pause } from '@/lib/pause';
import { switchRecording } from '@/platform/sound/audioMode';
import { readMicrophoneAccess, requestMicrophoneAccess } from '@/platform/sound/microphone';
import { untilInFront } from '@/platform/system/untilInFront';
import { errorNote, notePress, type TakeReport } from './takeReport';

const MODE_ATTEMPTS = 2;
const MODE_PAUSE_MS = 150;

/** True once the permission is known to be granted. Android ends an app when the permission is revoked. */
let isGranted = false;
let accessCheck: Promise<void> | null = null;

/** Called when the finger touches the button, so that recording starts without delay on release. */
export function primeVoiceCapture() {
  notePress();
  if (isGranted || accessCheck) return;
  accessCheck = readMicrophoneAccess()
    .then(
      ({ granted }) => {
        isGranted ||= granted;
      },
      () => {},
    )
    .finally(() => {
      accessCheck = null;
    });
}

export type PermissionOptions = {
  onPermissionRequest?: (isAsking: boolean) => void;
  shouldStart?: () => boolean;
};

async function askForMicrophone({ onPermissionRequest }: PermissionOptions) {
  const { granted, askable } = await readMicrophoneAccess();
  if (granted) return;
  onPermissionRequest?.(true);
  const answer = await requestMicrophoneAccess()
    // On some phones, the system's question puts the app into the background.
    .finally(untilInFront)
    .finally(() => onPermissionRequest?.(false));
  if (!answer.granted) throw new Error(askable ? 'mic-permission-denied' : 'mic-permission-blocked');
}

export async function ensureRecordingPermission(options: PermissionOptions): Promise<void> {
  await accessCheck;
  if (!isGranted) await askForMicrophone(options);
  isGranted = true;
  if (options.shouldStart?.() === false) throw new Error('voice-capture-cancelled');
}

/** Switches the device's audio mode; the permission is asked before. Returns false if that fails. */
export async function allowRecording(report: TakeReport): Promise<boolean> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      await switchRecording(true);
      return true;
    } catch (error) {
      report.note('mode', errorNote(error));
      if (attempt === MODE_ATTEMPTS) return false;
      await pause(MODE_PAUSE_MS);
    }
  }
}

export const leaveRecordingMode = (): Promise<void> => switchRecording(false).catch(() => {});
