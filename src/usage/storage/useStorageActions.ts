import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import type { StorageItem } from '@/api/endpoints/account/usage';
import { formatBytes } from '@/files/fileSize';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/toast/ToastProvider';
import { amountOf } from '@/usage/credits/creditAmounts';
import { libraryFilePreview } from '@/viewer/libraryFilePreview';
import { deleteStored } from './storageDeletion';
import type { StorageSelection } from './storageSelection';
import { sizeOf } from './storedItems';

/** Opening a stored thing; nothing for what has no page. */
export function useStoredOpener() {
  const router = useRouter();
  const viewer = useAttachmentViewer();
  return ({ kind, id, name, mime, updated_at, bytes, chat_id }: StorageItem): (() => void) | null => {
    const openChat = (chat: string) => () => router.push({ pathname: '/chat/[id]', params: { id: chat } });
    switch (kind) {
      case 'file': {
        const facts = { fileId: id, name: name ?? '', mime, modified: updated_at, size: amountOf(bytes) };
        return () => viewer.open(libraryFilePreview(facts));
      }
      case 'app':
        return () => router.push({ pathname: '/app-site/[id]', params: { id } });
      case 'history_import':
        return () => router.push('/import-history');
      case 'imported_chat':
        return openChat(id);
      case 'attachment':
        return chat_id ? openChat(chat_id) : null;
      default:
        return null;
    }
  };
}

/** Deletes stored things, one run at a time. What could not be deleted stays picked. */
export function useStorageDeletion(ownerId: string, selection: StorageSelection) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const toast = useToast();
  const [deleting, setDeleting] = useState(false);
  const isRunning = useRef(false);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const remove = async (items: readonly StorageItem[]) => {
    if (isRunning.current || !items.length) return;
    isRunning.current = true;
    setDeleting(true);
    const refused = await deleteStored(client, ownerId, items);
    isRunning.current = false;
    if (!isOpen.current) return;
    setDeleting(false);
    const deleted = items.filter((item) => !refused.includes(item));
    if (refused.length) selection.drop(deleted);
    else selection.exit();
    const size = formatBytes(sizeOf(deleted));
    // In one notice: the second would take the place of the first.
    const outcome = [
      deleted.length > 0 && t('settings.storageDeleted', { count: deleted.length, size }),
      refused.length > 0 && t('settings.storageDeleteFailed', { count: refused.length }),
    ];
    toast.show(outcome.filter(Boolean).join('\n'), refused.length ? 'error' : 'success');
  };
  return { deleting, remove };
}
