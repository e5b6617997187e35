import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { originalImageForUpload } from '@/composer/attachments/imagePreparation';
import { assertWithinSizeLimit, type PickedFile } from '@/composer/attachments/pickedFile';
import { WORKSPACE_FILES_QUERY_KEY } from '@/work/library/libraryFiles';
import type { PostAttachment } from './attachments';

/** Brings a photo into the library, since posts carry nothing else. */
export async function uploadAlbumPhoto(picked: PickedFile): Promise<PostAttachment> {
  const photo = await originalImageForUpload(picked);
  assertWithinSizeLimit(photo);
  const [stored] = await api.uploadKbFiles([photo]);
  if (!stored?.file_id) throw new Error('The photo was not stored');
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
