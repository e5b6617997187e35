/*
 * Turns a picked picture into a square JPEG inside a data: URI. The source is measured before it
 * is converted, and the result is measured again once it has been read as base64. A refused
 * picture ends in an AvatarError whose code names the reason.
 */
import type { PickedFile } from '@/files/pickedFile';
import { fileInfo, readBase64, removeFile } from '@/platform/files/fileSystem';
import { squareJpeg } from '@/platform/pictures/imageManipulation';

export const MAX_AVATAR_SOURCE_BYTES = 10 * 1024 * 1024;
const MAX_AVATAR_BYTES = 800 * 1024;
const AVATAR = { sideLength: 512, quality: 0.85 };

type AvatarErrorCode =
  'AVATAR_PERMISSION_DENIED' | 'AVATAR_SOURCE_TOO_LARGE' | 'AVATAR_TOO_LARGE' | 'AVATAR_INVALID_IMAGE';

export class AvatarError extends Error {
  override name = 'AvatarError';
  constructor(readonly code: AvatarErrorCode) {
    super(code);
  }
}

/** The profile is saved in one request that contains the picture as a data: URI. */
export async function imageToAvatarDataUrl({ uri, size = 0 }: PickedFile): Promise<string> {
  const source = await fileInfo(uri);
  if (!source.exists) throw new AvatarError('AVATAR_INVALID_IMAGE');
  // The picked file may come without a size, which then counts as 0, so the larger of the two
  // numbers decides.
  if (Math.max(size, source.size) > MAX_AVATAR_SOURCE_BYTES) throw new AvatarError('AVATAR_SOURCE_TOO_LARGE');

  const data = await readAsJpeg(uri).catch(() => '');
  const padding = /=*$/.exec(data)?.[0].length ?? 0;
  // Four base64 characters hold 3 bytes, less one for each "=": "TQ==" gives 4 * 3 / 4 - 2 = 1
  // byte.
  const bytes = (data.length * 3) / 4 - padding;
  if (bytes <= 0) throw new AvatarError('AVATAR_INVALID_IMAGE');
  if (bytes > MAX_AVATAR_BYTES) throw new AvatarError('AVATAR_TOO_LARGE');
  return `data:image/jpeg;base64,${data}`;
}

/** Returns the picture in base64. */
async function readAsJpeg(uri: string): Promise<string> {
  const jpegUri = await squareJpeg(uri, AVATAR);
  try {
    return await readBase64(jpegUri);
  } finally {
    // Not awaited, and a failed deletion is ignored, so it can't spoil a picture that was read.
    removeFile(jpegUri).catch(() => {});
  }
}
