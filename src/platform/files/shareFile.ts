import { File } from 'expo-file-system';
import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { Platform } from 'react-native';
import ReactNativeBlobUtil from 'react-native-blob-util';
import { decodeUriPart } from '@/lib/uriPart';
import { duringSystemDialog } from '../system/appLeft';
import { randomUuid } from '../system/random';
import { untilInFront } from '../system/untilInFront';
import { addressIn, nameOf } from './fileAddress';
import { safeFileName } from './fileNames';
import { copyFile, fileInfo, listFolder, removeFile } from './fileSystem';
import { SHARE_COPIES } from './sharedCopies';

/** Other apps may read a shared file long after receiving it. */
const MAX_AGE_MS = 86_400_000;

const foldersInUse = new Set<string>();

async function removeOldCopies() {
  for (const name of await listFolder(SHARE_COPIES)) {
    const folder = addressIn(SHARE_COPIES, name);
    const info = await fileInfo(folder);
    const isOld = info.exists && info.modifiedAt > 0 && info.modifiedAt < Date.now() - MAX_AGE_MS;
    if (isOld && !foldersInUse.has(name)) await removeFile(folder);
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
  const safeName = safeFileName(name);
  const folder = randomUuid();
  const copy = addressIn(`${addressIn(SHARE_COPIES, folder)}/`, safeName);
  foldersInUse.add(folder);
  try {
    const uriToShare =
      nameOf(uri) === safeName
        ? uri
        : await copyFile(uri, copy).then(
            () => copy,
            () => uri,
          );
    removeOldCopies().catch(() => {});
    // In the background, Android ignores the request to open the share sheet.
    await untilInFront();
    if (isCurrent()) await duringSystemDialog(() => shareAsync(uriToShare, mime ? { mimeType: mime } : {}));
    else await removeFile(addressIn(SHARE_COPIES, folder));
  } finally {
    foldersInUse.delete(folder);
  }
}

/** Android 10. Earlier versions only let apps write to Downloads with access to all files. */
const FIRST_API_WITH_DOWNLOADS = 29;

/** With another type than Android's own, a second "tides.py" would be called "tides.py (1)" or "tides.py.txt". */
const androidTypeOf = (name: string) =>
  new File(`file:///a${/\.\w+$/.exec(name)?.[0] ?? ''}`).type || 'application/octet-stream';

/** Resolves to whether the file is in the phone's Downloads now. If that isn't possible, it is shared instead. */
export async function saveFileAs(
  uri: string,
  name: string,
  mime?: string | null,
  isCurrent: () => boolean = () => true,
): Promise<boolean> {
  if (Number(Platform.Version) < FIRST_API_WITH_DOWNLOADS) {
    await shareFileAs(uri, name, mime, isCurrent);
    return false;
  }
  if (!isCurrent()) return false;
  const safeName = safeFileName(name);
  const entry = { name: safeName, parentFolder: '', mimeType: androidTypeOf(safeName) };
  const path = decodeUriPart(uri.replace(/^file:\/\//, ''));
  await ReactNativeBlobUtil.MediaCollection.copyToMediaStore(entry, 'Download', path);
  return true;
}

/** Android needs no other way for videos. */
export const shareVideoAs = shareFileAs;

export { forgetSharedFiles } from './sharedCopies';
