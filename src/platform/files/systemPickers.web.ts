import { chooseFiles } from './browserPicks';
import type { MediaChoice, PickedDocument, PickedMedia, PickerAccess } from './systemPickers';

export type {
  MediaChoice,
  PickedDocument,
  PickedMedia,
  PickerAccess,
  PickerSource,
} from './systemPickers';

export const readAccess = async (): Promise<PickerAccess> => ({ granted: true, canAsk: true });
export const askForAccess = async (): Promise<boolean> => true;

export const pickMedia = ({ kinds, limit }: MediaChoice): Promise<PickedMedia[]> =>
  chooseFiles({ accept: kinds.map((kind) => (kind === 'videos' ? 'video/*' : 'image/*')).join(), limit });

/** On computers, `capture` is ignored and a file dialog opens. */
export async function takePhoto(_: { quality: number }): Promise<PickedMedia | null> {
  const [photo] = await chooseFiles({ accept: 'image/*', limit: 1, capture: 'environment' });
  return photo ?? null;
}

export const pickAnyFiles = (): Promise<PickedDocument[]> => chooseFiles({});

export async function pickAnyFile(): Promise<PickedDocument | null> {
  const [file] = await chooseFiles({ limit: 1 });
  return file ?? null;
}

export async function pickSound({ inVideos }: { inVideos: boolean }): Promise<PickedDocument | null> {
  const [file] = await chooseFiles({ accept: inVideos ? 'audio/*,video/*' : 'audio/*', limit: 1 });
  return file ?? null;
}

export const interruptedPick = async (): Promise<PickedMedia[]> => [];
