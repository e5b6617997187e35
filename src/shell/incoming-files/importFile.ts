import { MAX_FILE_BYTES, type PickedFile } from '@/composer/attachments/pickedFile';
import { t } from '@/i18n/translation';
import { addressIn, nameOf } from '@/platform/fileAddress';
import { cacheFolder, copyFile, fileInfo, listFolder, removeFile } from '@/platform/fileSystem';
import { describeFile, type SharedPayload } from '@/platform/shareIntake';
import { pickMime, safeFileName, withExtension } from './fileTypes';

const KEPT_MS = 3 * 24 * 60 * 60_000;
const COPIES = `${cacheFolder}incoming/`;

/** Where Android keeps what belongs to single apps. Another app has no business naming a file there. */
const PRIVATE_FOLDERS = /^\/(data|proc)(\/|$)/i;

/** Of an address such as "file:///sdcard/a/../b.txt": "/sdcard/b.txt". */
function plainPath(uri: string): string | null {
  try {
    return decodeURIComponent(new URL(uri).pathname);
  } catch {
    return null;
  }
}

function isPrivate(uri: string): boolean {
  if (!/^file:/i.test(uri)) return false;
  const path = plainPath(uri);
  if (path === null) return true;
  const steps: string[] = [];
  for (const step of path.split('/')) {
    if (step === '..') steps.pop();
    else if (step && step !== '.') steps.push(step);
  }
  return PRIVATE_FOLDERS.test(`/${steps.join('/')}`);
}

const sizeOf = async (uri: string) => {
  const info = await fileInfo(uri).catch(() => null);
  return info?.exists && !info.folder ? info.size : undefined;
};

const tooLarge = (name: string) => t('attachments.fileTooLarge', { name });

/** Copies one file into the app, so that it stays readable. Gives null when it can't, and says why. */
export async function importFile(
  { value: uri, name: givenName, mimeType }: Pick<SharedPayload, 'value' | 'name' | 'mimeType'>,
  report: (text: string) => void,
): Promise<PickedFile | null> {
  const offered = describeFile(uri);
  const name = safeFileName(givenName || offered.name || nameOf(uri));
  const folder = `${COPIES}${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 8)}/`;
  try {
    if (isPrivate(uri)) throw new Error('A file of an app');
    if (((await sizeOf(uri)) ?? 0) > MAX_FILE_BYTES) {
      report(tooLarge(name));
      return null;
    }
    const mime = pickMime([offered.mimeType, mimeType], name);
    const fullName = withExtension(name, mime);
    const copy = addressIn(folder, fullName);
    await copyFile(uri, copy);
    const size = await sizeOf(copy);
    if ((size ?? 0) > MAX_FILE_BYTES) {
      report(tooLarge(fullName));
      await removeFile(folder).catch(() => {});
      return null;
    }
    return { uri: copy, name: fullName, mime, size, isImage: mime.startsWith('image/') };
  } catch {
    report(t('attachments.incomingFailed', { name }));
    await removeFile(folder).catch(() => {});
    return null;
  }
}

/** Copies that no chat has taken up for days. Their folders begin with the time they were made. */
export async function sweepOldCopies(now = Date.now()): Promise<void> {
  for (const folder of await listFolder(COPIES).catch(() => [])) {
    const madeAt = Number.parseInt(folder.split('-')[0] ?? '', 36);
    if (now - madeAt > KEPT_MS) await removeFile(`${COPIES}${folder}/`).catch(() => {});
  }
}
