import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { buildBlocks } from '@/chat/draft/messageBlocks';
import { markMessageUploading } from '@/chat/draft/uploadingMessages';
import type { OpenChat } from '@/chat/openChat';
import { setProcessing } from '@/chat/state/processingFiles';
import { changeRow } from '@/chat/state/rowChanges';
import { prepareLocalUserMessage } from '@/conversations/activity/localSends';
import { userErrorMessage } from '@/i18n/errorWording';
import { t } from '@/i18n/translation';
import { restoreDraft } from './sendFailures';
import type { SentMessage } from './sentMessage';

/** Returns null if an upload failed: the message is then in the composer or the tray again. */
export async function uploadFiles(
  chat: OpenChat,
  sent: SentMessage,
): Promise<readonly AttachmentBlock[] | null> {
  const { message, conversationId, isShown } = sent;
  const { id, files, blocks: earlierBlocks = [] } = message;
  if (!files.length) return earlierBlocks;
  // Pictures and recordings show their own progress.
  const showsTotalProgress = files.some(({ isImage, isAudio }) => !isImage && !isAudio);
  if (showsTotalProgress) setProcessing(chat, 0);
  markMessageUploading(id, true);
  try {
    const build = () => buildBlocks(chat, conversationId, files);
    const blocks = [...earlierBlocks, ...(await prepareLocalUserMessage(conversationId, id, build))];
    if (isShown()) changeRow(chat, id, (row) => ({ ...row, attachments: blocks }));
    return blocks;
  } catch (error) {
    await restoreDraft(chat, sent);
    const text = userErrorMessage(error, t('chat.attachmentFailed'));
    if (isShown()) chat.surroundings.toast.show(text, 'error');
    return null;
  } finally {
    markMessageUploading(id, false);
    if (showsTotalProgress && isShown()) setProcessing(chat, null);
  }
}
