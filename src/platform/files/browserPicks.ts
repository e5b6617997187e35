/*
 * Turns files chosen in the browser into copies in the app's storage, described as `PickedMedia`.
 * `chooseFiles` opens the dialog and copies the result itself, while `watchDrops` only hands over
 * the dropped files, in a form that `copyBrowserFiles` accepts.
 */
import { writeContent } from './browserFiles';
import { datedFolder } from './datedFolders';
import { addressIn } from './fileAddress';
import { PICKED_COPIES } from './pickedCopies';
import type { PickedMedia } from './systemPickers';

const videoDurationMs = (file: File) =>
  new Promise<number | null>((resolve) => {
    const video = document.createElement('video');
    const address = URL.createObjectURL(file);
    // Both outcomes release the object URL. A length of 2.5 seconds gives 2500, while 0, NaN and
    // Infinity give null.
    const end = (seconds: number) => {
      URL.revokeObjectURL(address);
      resolve(seconds > 0 && Number.isFinite(seconds) ? seconds * 1000 : null);
    };
    video.preload = 'metadata';
    video.onloadedmetadata = () => end(video.duration);
    // A video that the browser can't read resolves to null instead of rejecting, so it is still
    // copied.
    video.onerror = () => end(0);
    video.src = address;
  });

/** After a reload, the page can no longer read the chosen file, so its content is copied. */
async function copyIntoApp(file: File): Promise<PickedMedia> {
  // `datedFolder` gives each file a folder of its own, so files with equal names don't overwrite
  // each other.
  const uri = addressIn(datedFolder(PICKED_COPIES), file.name || 'file');
  const isVideo = file.type.startsWith('video/');
  const [durationMs] = await Promise.all([isVideo ? videoDurationMs(file) : null, writeContent(uri, file)]);
  return {
    uri,
    name: file.name || null,
    mimeType: file.type || null,
    size: file.size,
    isVideo,
    durationMs,
    libraryId: null,
  };
}

/**
 * The results keep the order of the files. If one copy fails, the whole call rejects.
 */
export const copyBrowserFiles = (files: Iterable<File>): Promise<PickedMedia[]> =>
  Promise.all([...files].map(copyIntoApp));

type FileDialogOptions = { accept?: string; limit?: number; capture?: string };

export async function chooseFiles({
  accept = '',
  limit = Number.POSITIVE_INFINITY,
  capture,
}: FileDialogOptions): Promise<PickedMedia[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  input.multiple = limit > 1;
  if (capture) input.setAttribute('capture', capture);
  const chosen = await new Promise<File[]>((resolve) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]));
    // Without this, the promise would stay pending after the user closes the dialog.
    input.addEventListener('cancel', () => resolve([]));
    input.click();
  });
  // The dialog only distinguishes one file from several. With a limit of 3, the first three of
  // five chosen files are copied.
  return copyBrowserFiles(chosen.slice(0, limit));
}

const carriesFiles = ({ dataTransfer }: DragEvent) => dataTransfer?.types.includes('Files') === true;

/** Without `preventDefault`, the browser would leave the app to open the dropped files. */
export function watchDrops(onDrop: (files: FileList) => void): () => void {
  // Browsers deliver `drop` only where `dragover` was cancelled. Drags without files keep their
  // usual behaviour.
  const handleDragOver = (event: DragEvent) => {
    if (carriesFiles(event)) event.preventDefault();
  };
  const handleDrop = (event: DragEvent) => {
    if (!carriesFiles(event) || !event.dataTransfer) return;
    event.preventDefault();
    onDrop(event.dataTransfer.files);
  };
  document.addEventListener('dragover', handleDragOver);
  document.addEventListener('drop', handleDrop);
  return () => {
    document.removeEventListener('dragover', handleDragOver);
    document.removeEventListener('drop', handleDrop);
  };
}
