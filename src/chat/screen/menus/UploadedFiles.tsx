import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { DOCUMENT_ICON } from '@/files/cards/FileCardRow';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import type { ViewerItem } from '@/files/viewerItem';
import { useCopy } from '@/i18n/useCopy';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';

export const UPLOADED_COPY = {
  en: { title: 'Uploaded files' },
  'zh-CN': { title: '已上传的文件' },
  'zh-TW': { title: '已上傳的檔案' },
};

const MAX_FILES = 12;

export const uploadsIn = (rows: readonly ChatRow[]): ViewerItem[] =>
  rows
    .flatMap(({ attachments = [] }) => attachments)
    .flatMap((block): ViewerItem[] => {
      if (block.type === 'image' && block.src)
        return [{ name: block.name || 'image', uri: block.src, kind: 'image' }];
      return block.type === 'attachment' && block.href
        ? [{ name: block.name || 'file', uri: block.href }]
        : [];
    })
    .reverse();

/** Lists the user's own files in an incognito chat, which has no list of files on the server. */
export function UploadedFiles() {
  const chat = useChat();
  const viewer = useAttachmentViewer();
  const copy = useCopy(UPLOADED_COPY);
  const isOpen = chat.openSheet.use((sheet) => sheet === 'uploads');
  return (
    <SheetMenu
      visible={isOpen}
      title={copy.title}
      items={(isOpen ? uploadsIn(chat.chatRows.get()).slice(0, MAX_FILES) : []).map((item) => ({
        label: item.name ?? '',
        icon: item.kind === 'image' ? 'image-outline' : DOCUMENT_ICON,
        onPress: () => afterSheetClose(() => viewer.open(item)),
      }))}
      onClose={() => chat.openSheet.set(null)}
    />
  );
}
