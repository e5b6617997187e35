/*
 * Connects the attachment tray to the chat's draft. Files and running uploads are read from the
 * chat, and what the user does in the tray goes back to it as actions; only opening a file goes to
 * the viewer.
 */
import { removeStaged, toggleOriginal } from '@/chat/draft/attachmentActions';
import { startStagedUpload, uploadingFiles } from '@/chat/draft/stagedUploads';
import { useChat } from '@/chat/state/ChatContext';
import { viewerItemOf } from '@/composer/attachments/viewerItemOf';
import { ComposerAttachmentTray } from '@/composer/tray/ComposerAttachmentTray';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';

export function AttachedFiles() {
  const chat = useChat();
  const viewer = useAttachmentViewer();
  const files = chat.draft.use((draft) => draft.files);
  const uploading = chat.uploads.use(uploadingFiles);
  // Removing goes by the position in `files`, so the index must refer to this same list. Opening
  // and retrying take the file itself, and the switch for originals names no file.
  return (
    <ComposerAttachmentTray
      files={files}
      uploading={uploading}
      onOpen={(file) => viewer.open(viewerItemOf(file))}
      onRemove={(index) => removeStaged(chat, index)}
      onToggleOriginal={() => toggleOriginal(chat)}
      onRetry={(file) => startStagedUpload(chat, file)}
    />
  );
}
