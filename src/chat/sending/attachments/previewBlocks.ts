import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { PickedFile } from '@/composer/attachments/pickedFile';

/** Addresses that only this device can read. */
export const LOCAL_URI_PATTERN = /^(file|ph|content|assets-library|blob|data):/i;

function previewOf(file: PickedFile): AttachmentBlock {
  const { uri, name, size } = file;
  if (file.isImage) return { type: 'image', src: uri, name, alt: name };
  if (file.isVideo) {
    const local = { libraryId: file.mediaLibraryId, uri, duration: file.durationSec };
    return { type: 'video', name, sandboxPath: '', size, local };
  }
  if (file.isAudio) {
    const { durationSec: dur, transcript, transcriptId } = file;
    return { type: 'audio', name, sandboxPath: '', src: uri, dur, transcript, transcriptId };
  }
  return { type: 'attachment', name, href: uri, file_path: '', size: size ?? 0 };
}

/** Files as a message shows them before they are at the server. */
export const pickedFilePreviewBlocks = (files: readonly PickedFile[]): readonly AttachmentBlock[] =>
  files.map(previewOf);

/** A block that nobody else can show: it doesn't take the place of one that was sent. */
export function isLocalOnlyBlock(block: AttachmentBlock): boolean {
  if (block.type === 'attachment') return !block.file_path && LOCAL_URI_PATTERN.test(block.href);
  if (block.sandboxPath) return false;
  return block.type === 'video' ? !block.src : LOCAL_URI_PATTERN.test(block.src ?? '');
}
