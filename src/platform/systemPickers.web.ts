import { writeContent } from './browserFiles';
import { addressIn } from './fileAddress';
import { cacheFolder } from './fileSystem';
import { randomUuid } from './random';
import type { MediaChoice, PickedDocument, PickedMedia, PickerAccess } from './systemPickers';

export type {
  MediaChoice,
  PickedDocument,
  PickedMedia,
  PickerAccess,
  PickerSource,
} from './systemPickers';

/** A browser asks nobody: choosing a file is the consent. */
export const readAccess = async (): Promise<PickerAccess> => ({ granted: true, canAsk: true });
export const askForAccess = async (): Promise<boolean> => true;

/** A copy of its own outlives a reload of the page, which the chosen file itself does not. */
export async function keepBrowserFile(file: File): Promise<PickedDocument> {
  const uri = addressIn(`${cacheFolder}picked/${randomUuid()}/`, file.name || 'file');
  await writeContent(uri, file);
  return { uri, name: file.name || null, mimeType: file.type || null, size: file.size };
}

type Choice = { accept?: string; multiple?: boolean; capture?: string };

const chooseFiles = ({ accept = '', multiple = false, capture }: Choice) =>
  new Promise<File[]>((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.multiple = multiple;
    if (capture) input.setAttribute('capture', capture);
    input.addEventListener('change', () => resolve([...(input.files ?? [])]));
    input.addEventListener('cancel', () => resolve([]));
    input.click();
  });

const lengthOf = (file: File) =>
  new Promise<number | null>((resolve) => {
    const video = document.createElement('video');
    const address = URL.createObjectURL(file);
    const end = (seconds: number | null) => {
      URL.revokeObjectURL(address);
      resolve(seconds && Number.isFinite(seconds) ? seconds * 1000 : null);
    };
    video.preload = 'metadata';
    video.onloadedmetadata = () => end(video.duration);
    video.onerror = () => end(null);
    video.src = address;
  });

async function toMedia(file: File): Promise<PickedMedia> {
  const isVideo = file.type.startsWith('video/');
  const [kept, durationMs] = await Promise.all([keepBrowserFile(file), isVideo ? lengthOf(file) : null]);
  return { ...kept, isVideo, durationMs, libraryId: null };
}

export async function pickMedia({ kinds, limit }: MediaChoice): Promise<PickedMedia[]> {
  const accept = kinds.map((kind) => (kind === 'videos' ? 'video/*' : 'image/*')).join();
  const files = await chooseFiles({ accept, multiple: limit > 1 });
  return Promise.all(files.slice(0, limit).map(toMedia));
}

/** Phones open their camera; elsewhere it is a choice of pictures. */
export async function takePhoto(): Promise<PickedMedia | null> {
  const [file] = await chooseFiles({ accept: 'image/*', capture: 'environment' });
  return file ? toMedia(file) : null;
}

export const pickAnyFiles = async (): Promise<PickedDocument[]> =>
  Promise.all((await chooseFiles({ multiple: true })).map(keepBrowserFile));

export const interruptedPick = async (): Promise<PickedMedia[]> => [];
