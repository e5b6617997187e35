import { stableFileName } from '@/lib/stableFileName';
import { documentFolder, readText, removeFile } from '@/platform/files/fileSystem';
import { writeSafely } from '@/platform/files/safeFiles';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { MAX_TEXT_LENGTH } from '@/platform/storage/textStorage';

const FOLDER = `${documentFolder}duriv-long-texts/`;
/** Stored in the key-value storage when the text itself is too long and lies in a file. */
const STORED_IN_FILE = 'in a file';

const fileUriOf = (key: string) => `${FOLDER}${stableFileName(key)}.json`;

export async function readLongText(key: string): Promise<string | null> {
  const text = await keyValueStorage.getItem(key);
  return text === STORED_IN_FILE ? readText(fileUriOf(key)) : text;
}

export async function writeLongText(key: string, text: string): Promise<void> {
  const isLong = text.length > MAX_TEXT_LENGTH;
  if (isLong) await writeSafely(fileUriOf(key), text);
  await keyValueStorage.setItem(key, isLong ? STORED_IN_FILE : text);
  if (!isLong) await removeFile(fileUriOf(key)).catch(() => {});
}

export async function removeLongTexts(keys: readonly string[]): Promise<void> {
  await keyValueStorage.removeMany(keys);
  await Promise.allSettled(keys.map((key) => removeFile(fileUriOf(key))));
}
