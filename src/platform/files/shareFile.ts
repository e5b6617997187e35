import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { duringSystemDialog } from '../system/appLeft';
import { randomUuid } from '../system/random';
import { untilInFront } from '../system/untilInFront';
import { addressIn, nameOf } from './fileAddress';
import { safeFileName } from './fileNames';
import { copyFile, fileInfo, listFolder, removeFile } from './fileSystem';
import { SHARE_COPIES } from './sharedCopies';

/** Other apps may read a shared file long after receiving it. */
const KEPT_MS = 86_400_000;

const inUse = new Set<string>();

async function removeOld() {
  for (const name of await listFolder(SHARE_COPIES)) {
    const folder = addressIn(SHARE_COPIES, name);
    const info = await fileInfo(folder);
    const isOld = info.exists && info.modifiedAt > 0 && info.modifiedAt < Date.now() - KEPT_MS;
    if (isOld && !inUse.has(name)) await removeFile(folder);
  }
}

export const canShareFiles = isAvailableAsync;

/**
 * `isCurrent` is checked again right before the share sheet opens, because the user may have signed out
 * meanwhile.
 */
export async function shareFileAs(
  uri: string,
  name: string,
  mime?: string | null,
  isCurrent: () => boolean = () => true,
): Promise<void> {
  if (!isCurrent()) return;
  if (!(await canShareFiles())) throw new Error('sharing unavailable');
  const safe = safeFileName(name);
  const folder = randomUuid();
  const copy = addressIn(`${addressIn(SHARE_COPIES, folder)}/`, safe);
  inUse.add(folder);
  try {
    const named =
      nameOf(uri) === safe
        ? uri
        : await copyFile(uri, copy).then(
            () => copy,
            () => uri,
          );
    removeOld().catch(() => {});
    // In the background, Android ignores the request to open the share sheet.
    await untilInFront();
    if (isCurrent()) await duringSystemDialog(() => shareAsync(named, mime ? { mimeType: mime } : {}));
    else await removeFile(addressIn(SHARE_COPIES, folder));
  } finally {
    inUse.delete(folder);
  }
}

export const shareVideoAs = shareFileAs;

export { forgetSharedFiles } from './sharedCopies';
