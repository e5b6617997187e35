import { pickedFrom } from '@/composer/attachments/pickers';
import type { PickedFile } from '@/files/pickedFile';
import { copyBrowserFiles } from '@/platform/files/browserPicks';

export type FileReceiver = {
  /** Called with pasted or dropped files. Only in browsers. */
  onFiles?: (files: readonly PickedFile[]) => void;
  /** Called at once; the promise resolves when the files are copied. */
  onFilesComing?: (arrival: Promise<void>) => void;
  /** Called if some files can't be read, because they are folders or too large for the browser. */
  onFilesLost?: () => void;
};

export function receiveFiles(given: Iterable<File>, taker: FileReceiver) {
  const arrival = copyAndGive(given, taker);
  taker.onFilesComing?.(arrival);
}

async function copyAndGive(given: Iterable<File>, { onFiles, onFilesLost }: FileReceiver) {
  const files = await Promise.allSettled([...given].map((file) => copyBrowserFiles([file])));
  const kept = files.flatMap((file) => (file.status === 'fulfilled' ? file.value : []));
  if (kept.length) onFiles?.(kept.map(pickedFrom));
  if (kept.length < files.length) onFilesLost?.();
}
