import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import type { ImageBlock } from '@/api/records/attachmentBlock';
import { cachedChatImageUri } from '@/cache/media/chatImages';
import { renderedFileUri } from '@/files/viewerTarget';
import { isLocalAddress } from './mediaIdentity';

/** A download without the parameter "as", which asks for a smaller version. */
const FULL_SIZE_DOWNLOAD = /\/api\/sandbox\/[^/?]+\/files\/download\?(?!(?:.*&)?as=)/;

/** A picture in full size is shown as a thumbnail from the service, until the picture itself is on this device. */
export function thumbnailUrl({ src, name, mime, original }: ImageBlock): string {
  const address = isLocalAddress(src) ? src : renderedFileUri({ name, mime, uri: chatImageUrl(src) });
  if (!original || !FULL_SIZE_DOWNLOAD.test(address)) return address;
  return cachedChatImageUri(address) ?? `${address}&as=image-thumb-v1&w=288`;
}
