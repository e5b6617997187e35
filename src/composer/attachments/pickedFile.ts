import { shownFileName } from '@/files/shownFileName';
import { t } from '@/i18n/translation';

/** A file on the device that the user attached. Whoever changes a field makes a new record. */
export type PickedFile = {
  readonly uri: string;
  /** As shown to the user and sent with the upload. */
  readonly name: string;
  readonly mime: string;
  /** In bytes; missing when the source doesn't tell. */
  readonly size?: number;
  readonly isImage: boolean;
  readonly isVideo?: boolean;
  /** A recorded voice take. */
  readonly isAudio?: boolean;
  readonly durationSec?: number;
  /** The photo-library item that it came from. */
  readonly mediaLibraryId?: string;
  /** The picture goes out as it is, at full size. */
  readonly original?: boolean;
  /** Recognised text of a voice take, and the recognition run on the server. */
  readonly transcript?: string;
  readonly transcriptId?: string;
};

/** In one message. */
export const CHAT_MAX_PHOTOS = 50;
/** Videos, voice takes and documents together. */
export const CHAT_MAX_OTHER_FILES = 10;

/** The largest file that a message can carry. */
export const MAX_FILE_BYTES = 200 * 1024 * 1024;
/** The largest video that may be picked. */
export const MAX_VIDEO_BYTES = MAX_FILE_BYTES;

const IMAGE_MIMES: ReadonlyMap<string, string> = new Map([
  ['jpg', 'image/jpeg'],
  ['jpeg', 'image/jpeg'],
  ['png', 'image/png'],
  ['gif', 'image/gif'],
  ['webp', 'image/webp'],
  ['heic', 'image/heic'],
  ['heif', 'image/heif'],
]);

/**
 * Whether a file goes out as a picture. Drawings, scans and raw photos can be neither made smaller nor shown: they go
 * as the files they are.
 */
export const isPictureType = (mime: string): boolean =>
  /^image\/(jpe?g|png|gif|webp|hei[cf]|avif|(x-ms-)?bmp|\*)$/i.test(mime);

/** The type of a picture by its address. */
export function guessImageMime(uri: string): string {
  const [address = ''] = uri.split('?');
  return IMAGE_MIMES.get(address.slice(address.lastIndexOf('.') + 1).toLowerCase()) ?? 'image/jpeg';
}

/** Its message is a sentence for the user. */
export class FileTooLargeError extends Error {
  override name = 'FileTooLargeError';
}

/** A file of unknown size passes. */
export function assertWithinSizeLimit({ name, size = 0 }: PickedFile): void {
  if (size > MAX_FILE_BYTES)
    throw new FileTooLargeError(t('attachments.fileTooLarge', { name: shownFileName(name) }));
}
