import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { mimeOf } from '@/files/fileKind';
import type { PickedFile } from '@/files/pickedFile';
import { fetchFile } from '@/files/saving/fetchFile';
import { datedFolder } from '@/platform/files/datedFolders';
import { addressIn } from '@/platform/files/fileAddress';
import { safeFileName } from '@/platform/files/fileNames';
import { copyFile } from '@/platform/files/fileSystem';
import { PICKED_COPIES } from '@/platform/files/pickedCopies';

function downloadUrl(conversationId: string, block: AttachmentBlock): string {
  const [path, address] =
    block.type === 'attachment' ? [block.file_path, block.href] : [block.sandboxPath, block.src];
  return path ? api.sandboxFileUrl(conversationId, path) : mediaUrl(address);
}

async function downloadCopy(conversationId: string, block: AttachmentBlock): Promise<PickedFile> {
  const { type, name = 'image' } = block;
  const cached = await fetchFile(downloadUrl(conversationId, block), name);
  const uri = addressIn(datedFolder(PICKED_COPIES), safeFileName(name));
  await copyFile(cached, uri);
  return {
    uri,
    name,
    mime: mimeOf({ name }),
    isImage: type === 'image',
    ...(type !== 'audio' && { size: block.size }),
    ...(type === 'image' && { original: block.original }),
    ...(type === 'video' && { isVideo: true }),
    ...(type === 'audio' && {
      isAudio: true,
      durationSec: block.dur,
      transcript: block.transcript,
      transcriptId: block.transcriptId,
    }),
  };
}

/** Downloads the files of a sent message, so that the message can be changed and sent again. */
export async function filesOfBlocks(
  conversationId: string,
  blocks: readonly AttachmentBlock[] = [],
): Promise<readonly PickedFile[]> {
  if (blocks.length) await ensureValidAccessToken();
  return Promise.all(blocks.map((block) => downloadCopy(conversationId, block)));
}
