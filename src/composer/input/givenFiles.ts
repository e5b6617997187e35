import type { PickedFile } from '@/composer/attachments/pickedFile';
import { pickedFrom } from '@/composer/attachments/pickers';
import { keepBrowserFiles } from '@/platform/files/browserPicks';

export type FileTaker = {
  /** Files that are pasted or dropped: in browsers. */
  onFiles?: (files: readonly PickedFile[]) => void;
  /** Hears of them at once: they are copied first. */
  onFilesComing?: (arrival: Promise<void>) => void;
  /** Some of them can't be read: a folder, or more than the browser has room for. */
  onFilesLost?: () => void;
};

export function handOver(given: Iterable<File>, taker: FileTaker) {
  const arrival = copyAndGive(given, taker);
  taker.onFilesComing?.(arrival);
}

async function copyAndGive(given: Iterable<File>, { onFiles, onFilesLost }: FileTaker) {
  const files = await Promise.allSettled([...given].map((file) => keepBrowserFiles([file])));
  const kept = files.flatMap((file) => (file.status === 'fulfilled' ? file.value : []));
  if (kept.length) onFiles?.(kept.map(pickedFrom));
  if (kept.length < files.length) onFilesLost?.();
}
