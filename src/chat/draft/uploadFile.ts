import { api } from '@/api/api';
import type { FileBlock } from '@/api/records/attachmentBlock';
import { chatImageForUpload } from '@/composer/pictures/imagePreparation';
import { STAGED_UPLOAD_TRIES, withUploadRetries } from '@/composer/uploads/uploadRetries';
import { inUploadSlot } from '@/composer/uploads/uploadSlot';
import { assertWithinSizeLimit, type PickedFile } from '@/files/pickedFile';
import { retryWhileMoving } from '@/settings/cross-site/movingChats';

type Upload = {
  signal: AbortSignal;
  /** Also called with 0 before each retry. */
  onPercent(percent: number): void;
  notify(text: string): void;
};

/** 0 for a picture that is reduced first, whose final size isn't known. */
const expectedBytes = ({ isImage, original, size = 0 }: PickedFile) => (isImage && !original ? 0 : size);

export function uploadFile(
  conversationId: string,
  file: PickedFile,
  { signal, onPercent, notify }: Upload,
): Promise<readonly FileBlock[]> {
  const send = async () => {
    const ready = file.isImage ? await chatImageForUpload(file) : file;
    assertWithinSizeLimit(ready);
    return retryWhileMoving(() => api.uploadSandboxFiles(conversationId, [ready], onPercent, signal), notify);
  };
  return withUploadRetries(() => inUploadSlot(send, expectedBytes(file), signal), {
    tries: STAGED_UPLOAD_TRIES,
    signal,
    onWait: () => onPercent(0),
  });
}
