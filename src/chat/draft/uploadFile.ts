import { api } from '@/api/api';
import type { FileBlock } from '@/api/records/attachmentBlock';
import { chatImageForUpload } from '@/composer/attachments/imagePreparation';
import { assertWithinSizeLimit, type PickedFile } from '@/composer/attachments/pickedFile';
import { STAGED_UPLOAD_TRIES, withUploadRetries } from '@/composer/uploads/uploadRetries';
import { inUploadSlot } from '@/composer/uploads/uploadSlot';
import { retryWhileMoving } from '@/settings/cross-site/movingChats';

type Upload = {
  /** Ends it wherever it stands, and frees its place for others. */
  signal: AbortSignal;
  /** Also told 0 before each wait for another try. */
  onPercent(percent: number): void;
  notify(text: string): void;
};

/** Pictures are made smaller first: nobody knows yet how large they will be. */
const declaredBytes = ({ isImage, original, size = 0 }: PickedFile) => (isImage && !original ? 0 : size);

/** Puts a file where the chat's replies can read it, in as many tries as that takes. */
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
  return withUploadRetries(() => inUploadSlot(send, declaredBytes(file), signal), {
    tries: STAGED_UPLOAD_TRIES,
    signal,
    onWait: () => onPercent(0),
  });
}
