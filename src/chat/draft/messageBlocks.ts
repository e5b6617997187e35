import type { AttachmentBlock, FileBlock } from '@/api/records/attachmentBlock';
import type { OpenChat } from '@/chat/openChat';
import { noteProgress } from '@/chat/state/processingFiles';
import { assertWithinSizeLimit, type PickedFile } from '@/files/pickedFile';
import { t } from '@/i18n/translation';
import { takeUploadedBlocks } from './stagedUploads';
import { uploadFile } from './uploadFile';

/** The order in which the server expects files. */
const uploadOrder = ({ isImage, isAudio, isVideo }: PickedFile) =>
  isImage ? 0 : isAudio ? 2 : isVideo ? 3 : 1;

function blocksOf(file: PickedFile, stored: readonly FileBlock[]): readonly AttachmentBlock[] {
  if (file.isImage) {
    const [picture] = stored;
    if (!picture?.file_path) throw new Error(t('chat.attachmentFailed'));
    const { href: src, name, file_path: sandboxPath, size } = picture;
    const originalFields = file.original && { original: true, size: size || undefined };
    return [{ type: 'image', src, name: name || file.name, alt: file.name, sandboxPath, ...originalFields }];
  }
  if (file.isVideo) {
    return stored.map(({ name, file_path: sandboxPath, size }) => ({
      type: 'video',
      name: name || file.name || 'video',
      sandboxPath,
      size: size || file.size,
    }));
  }
  if (!file.isAudio) return stored;
  const { durationSec: dur, transcript, transcriptId } = file;
  return stored
    .filter(({ file_path }) => file_path)
    .map(({ name, file_path: sandboxPath, href: src }) => ({
      type: 'audio',
      name: name || file.name || 'voice',
      sandboxPath,
      src,
      dur,
      transcript,
      transcriptId,
    }));
}

/** Uploads the files that aren't uploaded yet, and describes all of them as the server expects it. */
export async function buildBlocks(
  chat: OpenChat,
  conversationId: string,
  files: readonly PickedFile[],
): Promise<readonly AttachmentBlock[]> {
  for (const file of files) if (!file.isImage) assertWithinSizeLimit(file);
  const ordered = [...files].sort((a, b) => uploadOrder(a) - uploadOrder(b));
  const control = new AbortController();
  const percents = new Map<PickedFile, number>();
  const showProgress = (file: PickedFile, percent: number) => {
    percents.set(file, percent);
    const sum = [...percents.values()].reduce((all, one) => all + one, 0);
    if (!control.signal.aborted) noteProgress(chat, Math.max(1, Math.round(sum / percents.size)));
  };
  const upload = (file: PickedFile) => {
    showProgress(file, 0);
    return uploadFile(conversationId, file, {
      signal: control.signal,
      onPercent: (percent) => showProgress(file, percent),
      notify: chat.surroundings.toast.info,
    });
  };
  try {
    const blocks = await Promise.all(
      ordered.map(async (file) =>
        blocksOf(file, (await takeUploadedBlocks(chat, file)) ?? (await upload(file))),
      ),
    );
    return blocks.flat();
  } catch (error) {
    control.abort();
    throw error;
  }
}
