import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import type { StorageItem } from '@/api/endpoints/account/usage';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { formatBytes } from '@/files/fileSize';
import { useTranslation } from '@/i18n/translation';
import { createQueue } from '@/lib/queue';
import { useToast } from '@/ui/notices/useToast';
import { deleteStored } from './storageDeletion';
import { sizeOf } from './storedItems';

export function useStorageDeletion(ownerId: string) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const toast = useToast();
  const isPageCurrent = useIsPageCurrent(ownerId);
  const [runInTurn] = useState(createQueue);
  const [runningDeletions, setRunningDeletions] = useState(0);

  const remove = async (items: readonly StorageItem[]) => {
    setRunningDeletions((count) => count + 1);
    const refused = await runInTurn(() => deleteStored(client, ownerId, items));
    setRunningDeletions((count) => count - 1);
    if (!isPageCurrent()) return;
    const deleted = items.filter((item) => !refused.includes(item));
    const size = formatBytes(sizeOf(deleted));
    // One toast for both outcomes, because a second one would replace the first.
    const outcome = [
      deleted.length > 0 && t('settings.storageDeleted', { count: deleted.length, size }),
      refused.length > 0 && t('settings.storageDeleteFailed', { count: refused.length }),
    ];
    toast.show(outcome.filter(Boolean).join('\n'), refused.length ? 'error' : 'success');
  };
  return { deleting: runningDeletions > 0, remove };
}
