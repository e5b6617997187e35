import { useQueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ComputerEntry } from '@/api/endpoints/devices/computers';
import { ApiError } from '@/api/request/apiError';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { useStillWanted } from '@/auth/useStillWanted';
import { storageSize } from '@/files/fileSize';
import { shareComputerFile } from '@/files/saving/shareStoredFile';
import { shownFileName } from '@/files/shownFileName';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { isStorageFull } from '@/i18n/errorWording';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { copiedAsync } from '@/platform/screen/haptics';
import { copyText } from '@/platform/system/clipboard';
import { useToast } from '@/ui/toast/ToastProvider';

export const nameOf = ({ name, path }: ComputerEntry) => name || path.slice(path.lastIndexOf('/') + 1);

export const versionOf = ({ modified, size }: ComputerEntry) => `${modified ?? ''}:${size ?? 0}`;

function saveFailure(error: unknown): TextKey {
  if (!(error instanceof ApiError) || error.status !== 413) return 'computer.saveFailed';
  return isStorageFull(error) ? 'computer.storageFull' : 'computer.saveTooLarge';
}

type Limits = {
  ownerId: string;
  root: string;
  largestBytes: number;
};

export function useFileActions({ ownerId, root, largestBytes }: Limits) {
  const { t } = useTranslation();
  const toast = useToast();
  const viewer = useAttachmentViewer();
  const client = useQueryClient();
  const isWanted = useStillWanted(ownerId);

  const run = async (
    entry: ComputerEntry,
    work: () => Promise<void>,
    failure: (error: unknown) => TextKey,
  ) => {
    const { size } = entry;
    if (largestBytes && size && size > largestBytes) {
      const sizes = { size: storageSize(size), limit: storageSize(largestBytes) };
      return toast.info(t('computer.fileTooLarge', sizes));
    }
    await work().catch((error) => isWanted() && toast.show(t(failure(error)), 'error'));
  };
  const actionFailure = (): TextKey => 'computer.fileFailed';

  return {
    open: (entry: ComputerEntry) =>
      run(
        entry,
        async () => {
          await ensureValidAccessToken();
          if (!isWanted()) return;
          const name = nameOf(entry);
          const uri = api.computerFileUrl(entry.path, versionOf(entry));
          viewer.open({ uri, name, ...(/\.html?$/i.test(name) && { kind: 'html' }) });
        },
        actionFailure,
      ),
    share: (entry: ComputerEntry) =>
      run(entry, () => shareComputerFile(entry.path, nameOf(entry), versionOf(entry)), actionFailure),
    saveToLibrary: (entry: ComputerEntry) =>
      run(
        entry,
        async () => {
          const saved = await api.saveComputerFileToLibrary(entry.path);
          void client.invalidateQueries({ queryKey: ['workspace-files-flat'] });
          if (!isWanted()) return;
          toast.success(t('computer.savedToLibrary', { name: shownFileName(saved.name || nameOf(entry)) }));
        },
        saveFailure,
      ),
    async copyPath({ path }: ComputerEntry) {
      try {
        await copyText(root ? `${root}/${path}` : path);
        void copiedAsync();
        toast.success(t('computer.pathCopied'));
      } catch {
        toast.show(t('computer.fileFailed'), 'error');
      }
    },
  };
}
