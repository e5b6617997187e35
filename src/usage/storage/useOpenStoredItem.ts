import type { StorageItem } from '@/api/endpoints/account/usage';
import { libraryFilePreview } from '@/files/libraryFilePreview';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { pushPage } from '@/navigation/openRoutes';
import { amountOf } from '@/usage/credits/creditAmounts';

/** Returns a function that gives each item its `onPress`, or null if the item has no page. */
export function useOpenStoredItem() {
  const viewer = useAttachmentViewer();
  return ({ kind, id, name, mime, updated_at, bytes, chat_id }: StorageItem): (() => void) | null => {
    const openChat = (chatId: string) => () => pushPage({ pathname: '/chat/[id]', params: { id: chatId } });
    switch (kind) {
      case 'file': {
        const facts = { fileId: id, name: name ?? '', mime, modified: updated_at, size: amountOf(bytes) };
        return () => viewer.open(libraryFilePreview(facts));
      }
      case 'app':
        return () => pushPage({ pathname: '/app-site/[id]', params: { id } });
      case 'history_import':
        return () => pushPage('/import-history');
      case 'imported_chat':
        return openChat(id);
      case 'attachment':
        return chat_id ? openChat(chat_id) : null;
      default:
        return null;
    }
  };
}
