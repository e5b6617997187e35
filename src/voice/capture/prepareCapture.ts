import { pause } from '@/lib/pause';
import { switchRecording } from '@/platform/sound/audioMode';
import { readMicrophoneAccess, requestMicrophoneAccess } from '@/platform/sound/microphone';
import { untilInFront } from '@/platform/system/untilInFront';
import { errorNote, notePress, type TakeReport } from './takeReport';

const MODE_TRIES = 2;
const MODE_PAUSE_MS = 150;

/** Holds for the life of the app: the system ends an app whose permission is taken away. */
let known = false;
let reading: Promise<void> | null = null;

/** On touch, before the button is let go: the take then starts without a wait. */
export function primeVoiceCapture() {
  notePress();
  if (known || reading) return;
  reading = readMicrophoneAccess()
    .then(
      ({ granted }) => {
        known ||= granted;
      },
      () => {},
    )
    .finally(() => {
      reading = null;
    });
}

export type PermissionOptions = {
  /** True while the system's question is up. */
  onPermissionRequest?: (isUp: boolean) => void;
  /** Asked once the permission is settled: false gives the take up. */
  shouldStart?: () => boolean;
};

async function askForMicrophone({ onPermissionRequest }: PermissionOptions) {
  const { granted, askable } = await readMicrophoneAccess();
  if (granted) return;
  onPermissionRequest?.(true);
  const answer = await requestMicrophoneAccess()
    // The question puts the app into the background on some phones.
    .finally(untilInFront)
    .finally(() => onPermissionRequest?.(false));
  if (!answer.granted) throw new Error(askable ? 'mic-permission-denied' : 'mic-permission-blocked');
}

export async function ensureRecordingPermission(options: PermissionOptions): Promise<void> {
  await reading;
  if (!known) await askForMicrophone(options);
  known = true;
  if (options.shouldStart?.() === false) throw new Error('voice-capture-cancelled');
}

/** Whether the phone now hands out the microphone's sound. */
export async function allowRecording(report: TakeReport): Promise<boolean> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      await switchRecording(true);
      return true;
    } catch (error) {
      report.note('mode', errorNote(error));
      if (attempt === MODE_TRIES) return false;
      await pause(MODE_PAUSE_MS);
    }
  }
}

export const endRecording = (): Promise<void> => switchRecording(false).catch(() => {});
