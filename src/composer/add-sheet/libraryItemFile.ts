/*
 * Turns an item of the photo library into the record that the composer attaches, and refuses
 * videos above the size limit.
 */
import { tellVideoTooLarge } from '@/composer/attachments/pickers';
import { guessImageMime, MAX_VIDEO_BYTES, type PickedFile } from '@/files/pickedFile';
import { sizeOnDisk } from '@/platform/files/filesOnDisk';
import type { LibraryItem } from '@/platform/pictures/photoLibrary';

const VIDEO_MIMES: ReadonlyMap<string, string> = new Map([
  ['m4v', 'video/x-m4v'],
  ['mov', 'video/quicktime'],
  ['webm', 'video/webm'],
]);

/**
 * Without a dot, `lastIndexOf` gives -1, so the whole name is looked up: a video called `scan` is
 * not in the map and becomes `video/mp4`.
 */
const videoMime = (name: string) =>
  VIDEO_MIMES.get(name.slice(name.lastIndexOf('.') + 1).toLowerCase()) ?? 'video/mp4';

/** Null if the item is a video that is too large; the user then sees a message. */
export async function pickedFile(item: LibraryItem): Promise<PickedFile | null> {
  const { uri, name } = item;
  const size = uri.startsWith('file://') ? await sizeOnDisk(uri) : undefined;
  const isVideo = item.kind === 'video';
  if (isVideo && (size ?? 0) > MAX_VIDEO_BYTES) {
    // Not awaited: the caller gets its null without waiting for the user to close the message.
    void tellVideoTooLarge();
    return null;
  }
  return {
    uri,
    name,
    mime: isVideo ? videoMime(name) : guessImageMime(name),
    ...(size !== undefined && { size }),
    isImage: !isVideo,
    ...(isVideo && { isVideo }),
    ...(isVideo && item.durationSec > 0 && { durationSec: item.durationSec }),
    mediaLibraryId: item.id,
  };
}
