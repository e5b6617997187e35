/*
 * Prepares a picked photo for other people, uploads it to the library and returns it as the
 * attachment of a post.
 */
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { imageForOthers } from '@/composer/pictures/imagePreparation';
import { withUploadRetries } from '@/composer/uploads/uploadRetries';
import { assertWithinSizeLimit, type PickedFile } from '@/files/pickedFile';
import { WORKSPACE_FILES_QUERY_KEY } from '@/work/library/libraryFiles';
import { uploadLibraryFile } from '@/work/library/uploadLibraryFile';
import type { PostAttachment } from './attachments';

const UPLOAD_TRIES = 3;

/** Uploads a photo to the library: posts can only show apps and library files. */
export async function uploadAlbumPhoto(picked: PickedFile): Promise<PostAttachment> {
  // The limit applies to the prepared photo, since that is what gets uploaded, not the picked
  // file.
  const photo = await imageForOthers(picked);
  assertWithinSizeLimit(photo);
  const ownerId = session.getUserId();
  const [stored] = await withUploadRetries(() => uploadLibraryFile(queryClient, photo), {
    tries: UPLOAD_TRIES,
    // The retries stop if another account has signed in meanwhile, so that the photo doesn't end
    // up in the wrong library.
    keepGoing: () => session.getUserId() === ownerId,
  });
  if (!stored?.file_id) throw new Error('The photo was not stored');
  // Not awaited: the photo is already stored, and a failed reload of the list must not make the
  // upload fail.
  queryClient.invalidateQueries({ queryKey: WORKSPACE_FILES_QUERY_KEY }).catch(() => {});
  return {
    kind: 'file',
    id: stored.file_id,
    title: stored.name || photo.name,
    mime: stored.mime_type || photo.mime,
    modified: stored.modified,
    size: stored.size ?? photo.size,
  };
}
