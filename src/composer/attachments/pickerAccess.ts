import { filesInDrafts } from '@/composer/drafts/composerDrafts';
import { t } from '@/i18n/translation';
import { sweepDatedFolders } from '@/platform/files/datedFolders';
import { PICKED_COPIES } from '@/platform/files/pickedCopies';
import { askForAccess, type PickerSource, readAccess } from '@/platform/files/systemPickers';
import { askForLibrary } from '@/platform/pictures/photoLibrary';
import { whileAsked } from '@/platform/system/appLeft';
import { appState } from '@/platform/system/appState';
import { openAppSettings } from '@/platform/system/systemLinks';
import { askInSheet } from '@/ui/sheets/askInSheet';

/** A picker counts as busy for this long after it has closed. */
const BUSY_AFTER_MS = 3000;
/** The longest wait for the answer about the library before the picker opens. */
const ANSWER_WAIT_MS = 800;

const granted = new Set<PickerSource>();
let libraryAnswered = false;
let open = 0;
let closedAt = 0;

/** Whether the system's picker is open or has only just closed: the app must not be reloaded then. */
export const pickerBusy = (): boolean => open > 0 || Date.now() - closedAt < BUSY_AFTER_MS;

let swept = false;

/** Makes room for new files, once a run. */
function sweepPicked() {
  if (swept) return;
  swept = true;
  void sweepDatedFolders(PICKED_COPIES, filesInDrafts);
}

export async function picking<T>(pick: () => Promise<T>): Promise<T> {
  sweepPicked();
  open += 1;
  try {
    return await whileAsked(pick);
  } finally {
    open -= 1;
    closedAt = Date.now();
  }
}

/** Asks for access where it is missing. Explains the way to the settings when the system asks no more. */
export async function ensurePermission(source: PickerSource): Promise<boolean> {
  if (granted.has(source)) return true;
  const access = await readAccess(source).catch(() => ({ granted: false, canAsk: true }));
  if (access.granted || (await askForAccess(source))) {
    granted.add(source);
    return true;
  }
  // What comes back after a picker would lie above the explanation.
  if (!access.canAsk) await explainDenied(source);
  return false;
}

async function explainDenied(source: PickerSource) {
  const agreed = await askInSheet({
    title: t(
      source === 'camera' ? 'attachments.cameraPermissionTitle' : 'attachments.libraryPermissionTitle',
    ),
    message: t('attachments.permissionBody'),
    cancel: t('common.cancel'),
    confirm: t('profile.openSettings'),
  });
  if (agreed) await openAppSettings().catch(() => {});
}

/**
 * The picker for several photos needs no access, but the strip of recent photos does: asked for here, on the way.
 * Waits for the answer only as long as the system's dialog stands in front.
 */
export async function askLibraryForStrip(): Promise<void> {
  if (libraryAnswered || granted.has('library')) return;
  // Not as a picker would ask: since Android 13 that needs no access, and the strip would stay empty.
  const answered = askForLibrary(['photo', 'video']).then(
    (access) => {
      libraryAnswered = true;
      if (access.granted) granted.add('library');
    },
    () => {},
  );
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, ANSWER_WAIT_MS);
  });
  await Promise.race([answered, late]);
  clearTimeout(timer);
  if (appState.current() !== 'active') await answered;
}
