import { writeContent } from './browserFiles';
import { datedFolder } from './datedFolders';
import { addressIn } from './fileAddress';
import { PICKED_COPIES } from './pickedCopies';
import type { PickedMedia } from './systemPickers';

const lengthOf = (file: File) =>
  new Promise<number | null>((resolve) => {
    const video = document.createElement('video');
    const address = URL.createObjectURL(file);
    const end = (seconds: number) => {
      URL.revokeObjectURL(address);
      resolve(seconds > 0 && Number.isFinite(seconds) ? seconds * 1000 : null);
    };
    video.preload = 'metadata';
    video.onloadedmetadata = () => end(video.duration);
    video.onerror = () => end(0);
    video.src = address;
  });

/** After a reload, the page can no longer read the chosen file, so its content is copied. */
async function keep(file: File): Promise<PickedMedia> {
  const uri = addressIn(datedFolder(PICKED_COPIES), file.name || 'file');
  const isVideo = file.type.startsWith('video/');
  const [durationMs] = await Promise.all([isVideo ? lengthOf(file) : null, writeContent(uri, file)]);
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

export const keepBrowserFiles = (files: Iterable<File>): Promise<PickedMedia[]> =>
  Promise.all([...files].map(keep));

type Choice = { accept?: string; limit?: number; capture?: string };

export async function chooseFiles({
  accept = '',
  limit = Number.POSITIVE_INFINITY,
  capture,
}: Choice): Promise<PickedMedia[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  input.multiple = limit > 1;
  if (capture) input.setAttribute('capture', capture);
  const chosen = await new Promise<File[]>((resolve) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]));
    input.addEventListener('cancel', () => resolve([]));
    input.click();
  });
  return keepBrowserFiles(chosen.slice(0, limit));
}

const carriesFiles = ({ dataTransfer }: DragEvent) => dataTransfer?.types.includes('Files') === true;

/** Without `preventDefault`, the browser would leave the app to open the dropped files. */
export function watchDrops(take: (files: FileList) => void): () => void {
  const over = (event: DragEvent) => {
    if (carriesFiles(event)) event.preventDefault();
  };
  const drop = (event: DragEvent) => {
    if (!carriesFiles(event) || !event.dataTransfer) return;
    event.preventDefault();
    take(event.dataTransfer.files);
  };
  document.addEventListener('dragover', over);
  document.addEventListener('drop', drop);
  return () => {
    document.removeEventListener('dragover', over);
    document.removeEventListener('drop', drop);
  };
}
