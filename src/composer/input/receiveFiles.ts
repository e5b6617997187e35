import { fileFromBrowser } from '@/composer/attachments/pickers';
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

export function receiveFiles(files: Iterable<File>, receiver: FileReceiver) {
  // Copied even if nobody listens: an optional call wouldn't evaluate its argument.
  const arrival = copyFiles(files, receiver);
  receiver.onFilesComing?.(arrival);
}

async function copyFiles(files: Iterable<File>, { onFiles, onFilesLost }: FileReceiver) {
  const results = await Promise.allSettled([...files].map((file) => copyBrowserFiles([file])));
  const copies = results.flatMap((result) => (result.status === 'fulfilled' ? result.value : []));
  if (copies.length) onFiles?.(copies.map(fileFromBrowser));
  if (copies.length < results.length) onFilesLost?.();
}
