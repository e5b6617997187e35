import { picking } from '@/composer/attachments/pickerAccess';
import { readUriPart } from '@/lib/uriPart';
import { type PickedDocument, pickSound } from '@/platform/files/systemPickers';

/** What the service takes. */
const LARGEST_BYTES = 30 * 1024 * 1024;
const VIDEO_ENDINGS = ['mp4', 'mov', 'm4v', '3gp', 'webm', 'mkv', 'avi'];

export type CloneFile = { uri: string; name: string; size: number | null; mime: string | null };

/** Without the dot, in small letters; empty for a name without one. */
export const endingOf = (name: string): string => /\.([a-z0-9]{1,5})$/i.exec(name)?.[1]?.toLowerCase() ?? '';

export const isVideoFile = ({ name, mime }: CloneFile): boolean =>
  mime ? mime.startsWith('video/') : VIDEO_ENDINGS.includes(endingOf(name));

const lastOf = (uri: string) => readUriPart(uri.split('/').at(-1) ?? uri);

const toCloneFile = ({ uri, name, size, mimeType }: PickedDocument): CloneFile => ({
  uri,
  name: name ?? lastOf(uri),
  size,
  mime: mimeType,
});

/** The file that the user picks; null when they think better of it. */
export async function pickCloneFile(): Promise<CloneFile | 'too large' | null> {
  const picked = await picking(() => pickSound({ inVideos: true }));
  if (!picked) return null;
  return (picked.size ?? 0) > LARGEST_BYTES ? 'too large' : toCloneFile(picked);
}
