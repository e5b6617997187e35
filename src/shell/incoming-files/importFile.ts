/*
 * Turns an address from another app into a file of this app. The name is made safe first, then the
 * source is checked, copied into a dated folder and measured again. Each refusal or failure after
 * that first step goes to `report` as a translated text and gives null, so callers only have to
 * skip null.
 */
import { filesInDrafts } from '@/composer/drafts/composerDrafts';
import { isPictureType, MAX_FILE_BYTES, type PickedFile } from '@/files/pickedFile';
import { shownFileName } from '@/files/shownFileName';
import { t } from '@/i18n/translation';
import { datedFolder, sweepDatedFolders } from '@/platform/files/datedFolders';
import { addressIn, nameOf } from '@/platform/files/fileAddress';
import { safeFileName } from '@/platform/files/fileNames';
import { copyFile, removeFile } from '@/platform/files/fileSystem';
import { sizeOnDisk } from '@/platform/files/filesOnDisk';
import { INCOMING_COPIES } from '@/platform/files/pickedCopies';
import { describeFile, ownAppId, type SharedFile } from '@/platform/files/shareIntake';
import { pickMime, withExtension } from './fileTypes';
import { isPrivateFile } from './privateFiles';

const tooLarge = (name: string) => t('attachments.fileTooLarge', { name: shownFileName(name) });

/**
 * Copies the file, because the other app may withdraw its permission to read it. Null after a failure, which
 * is reported.
 */
export async function importFile(
  { uri, mimeType }: SharedFile,
  report: (text: string) => void,
): Promise<PickedFile | null> {
  const description = await describeFile(uri);
  const name = safeFileName(description.name || nameOf(uri));
  const folder = datedFolder(INCOMING_COPIES);
  try {
    // Thrown within the `try`, so a refused address ends in the `catch` below and gets the same
    // message as a failed copy.
    if (isPrivateFile(uri, ownAppId)) throw new Error('A file of an app');
    // Spares copying a file that is known to be too large. An unknown size counts as 0 and passes,
    // which is why the copy is measured as well.
    if (((await sizeOnDisk(uri)) ?? 0) > MAX_FILE_BYTES) {
      report(tooLarge(name));
      return null;
    }
    // The type from the file's description comes before the one sent with the share.
    const mime = pickMime([description.mimeType, mimeType], name);
    const fullName = withExtension(name, mime);
    const copy = addressIn(folder, fullName);
    await copyFile(uri, copy);
    const size = await sizeOnDisk(copy);
    if ((size ?? 0) > MAX_FILE_BYTES) {
      report(tooLarge(fullName));
      await removeFile(folder).catch(() => {});
      return null;
    }
    return { uri: copy, name: fullName, mime, size, isImage: isPictureType(mime) };
  } catch {
    report(t('attachments.incomingFailed', { name: shownFileName(name) }));
    await removeFile(folder).catch(() => {});
    return null;
  }
}

export const sweepOldCopies = (now?: number): Promise<void> =>
  sweepDatedFolders(INCOMING_COPIES, filesInDrafts, now);
