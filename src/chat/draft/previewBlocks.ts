import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { PickedFile } from '@/files/pickedFile';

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

export const pickedFilePreviewBlocks = (files: readonly PickedFile[]): readonly AttachmentBlock[] =>
  files.map(previewOf);
