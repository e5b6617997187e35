import { picking } from '@/composer/attachments/pickerAccess';
import type { PickedFile } from '@/files/pickedFile';
import { decodeUriPart } from '@/lib/uriPart';
import { type PickedDocument, pickSound } from '@/platform/files/systemPickers';

const MAX_BYTES = 30 * 1024 * 1024;
const VIDEO_EXTENSIONS = ['mp4', 'mov', 'm4v', '3gp', 'webm', 'mkv', 'avi'];

/** Lower case, without the dot. Empty if the name has no extension. */
export const extensionOf = (name: string): string =>
  /\.([a-z0-9]{1,5})$/i.exec(name)?.[1]?.toLowerCase() ?? '';

export const isVideoFile = ({ name, mime }: PickedFile): boolean =>
  mime ? mime.startsWith('video/') : VIDEO_EXTENSIONS.includes(extensionOf(name));

const nameFromUri = (uri: string) => decodeUriPart(uri.split('/').at(-1) ?? uri);

const toCloneFile = ({ uri, name, size, mimeType }: PickedDocument): PickedFile => ({
  uri,
  name: name ?? nameFromUri(uri),
  size: size ?? undefined,
  mime: mimeType ?? '',
  isImage: false,
});

export const isTooLarge = ({ size = 0 }: PickedFile): boolean => size > MAX_BYTES;

export async function pickCloneFile(): Promise<PickedFile | null> {
  const picked = await picking(() => pickSound({ inVideos: true }));
  return picked && toCloneFile(picked);
}
