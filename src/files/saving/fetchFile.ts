import { type CacheMediaOptions, cacheRemoteMedia } from '@/cache/media/mediaCache';
import { isEmptyMedia } from '@/cache/media/mediaJobs';
import { addressIn } from '@/platform/files/fileAddress';
import { safeFileName } from '@/platform/files/fileNames';
import { writeText } from '@/platform/files/fileSystem';
import { SHARE_COPIES } from '@/platform/files/sharedCopies';
import { randomUuid } from '@/platform/system/random';

export async function writeTextFile(text: string, name: string): Promise<string> {
  const uri = addressIn(`${SHARE_COPIES}${randomUuid()}/`, safeFileName(name));
  await writeText(uri, text);
  return uri;
}

/** Returns the file's local URI. The cache doesn't store empty files, so those are written here. */
export const fetchFile = (address: string, name: string, options?: CacheMediaOptions): Promise<string> =>
  cacheRemoteMedia(address, name, options).catch((error) => {
    if (isEmptyMedia(error)) return writeTextFile('', name);
    throw error;
  });
