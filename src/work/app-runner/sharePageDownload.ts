import { addressIn } from '@/platform/files/fileAddress';
import { safeFileName } from '@/platform/files/fileNames';
import { writeBase64 } from '@/platform/files/fileSystem';
import { SHARE_COPIES } from '@/platform/files/sharedCopies';
import { shareFileAs } from '@/platform/files/shareFile';
import { randomUuid } from '@/platform/system/random';
import type { PageDownload } from './pageDownloads';

export async function sharePageDownload({ name, base64 }: PageDownload): Promise<void> {
  // In a folder of its own, so that the file keeps its name.
  const uri = addressIn(`${addressIn(SHARE_COPIES, randomUuid())}/`, safeFileName(name));
  await writeBase64(uri, base64);
  await shareFileAs(uri, name);
}
