/*
 * Opens, shares and saves files of the cloud computer and copies their paths, reporting results as
 * toasts. Opening, sharing and saving pass through one wrapper that checks the size first and
 * words failures. After a wait, opening stops and most messages are dropped if the page is no
 * longer current for the owner.
 */
import { useQueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ComputerEntry } from '@/api/endpoints/devices/computers';
import { ApiError } from '@/api/request/apiError';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { storageSize } from '@/files/fileSize';
import { shareComputerFile } from '@/files/saving/shareStoredFile';
import { shownFileName } from '@/files/shownFileName';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { isStorageFull } from '@/i18n/errorWording';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { copiedAsync } from '@/platform/screen/haptics';
import { copyText } from '@/platform/system/clipboard';
import { useToast } from '@/ui/notices/useToast';

/**
 * "a/b.txt" gives "b.txt". Without a slash, `lastIndexOf` returns -1 and the whole path is the
 * name.
 */
export const fileNameOf = ({ name, path }: ComputerEntry) => name || path.slice(path.lastIndexOf('/') + 1);

/** Changes whenever the file changes, so that caches load it again. */
export const fileVersion = ({ modified, size }: ComputerEntry) => `${modified ?? ''}:${size ?? 0}`;

/**
 * Status 413 stands for two cases, full storage and a file that is too large, which need different
 * advice.
 */
function saveFailure(error: unknown): TextKey {
  if (!(error instanceof ApiError) || error.status !== 413) return 'computer.saveFailed';
  return isStorageFull(error) ? 'computer.storageFull' : 'computer.saveTooLarge';
}

type FileActionsOptions = {
  ownerId: string;
  /** Full path of the work folder on the computer. Entries have paths relative to it. */
  rootPath: string;
  /** Larger files can't be opened, shared or saved; 0 if there is no limit. */
  maxOpenBytes: number;
};

export function useFileActions({ ownerId, rootPath, maxOpenBytes }: FileActionsOptions) {
  const { t } = useTranslation();
  const toast = useToast();
  const viewer = useAttachmentViewer();
  const client = useQueryClient();
  const isPageCurrent = useIsPageCurrent(ownerId);

  // Handles a rejected action itself, which is why callers can leave the promise unawaited.
  const runUnlessTooLarge = async (
    entry: ComputerEntry,
    action: () => Promise<void>,
    failureOf: (error: unknown) => TextKey = () => 'computer.fileFailed',
  ) => {
    const { size } = entry;
    // A file of exactly the limit passes, and so does one whose size is unknown.
    if (maxOpenBytes && size && size > maxOpenBytes) {
      const sizes = { size: storageSize(size), limit: storageSize(maxOpenBytes) };
      return toast.info(t('computer.fileTooLarge', sizes));
    }
    await action().catch((error) => isPageCurrent() && toast.show(t(failureOf(error)), 'error'));
  };

  return {
    open: (entry: ComputerEntry) =>
      runUnlessTooLarge(entry, async () => {
        // The token is renewed before the address is built. That can take a while, hence the check
        // after it.
        await ensureValidAccessToken();
        if (!isPageCurrent()) return;
        const name = fileNameOf(entry);
        const uri = api.computerFileUrl(entry.path, fileVersion(entry));
        viewer.open({ uri, name, ...(/\.html?$/i.test(name) && { kind: 'html' }) });
      }),
    share: (entry: ComputerEntry) =>
      runUnlessTooLarge(entry, () => shareComputerFile(entry.path, fileNameOf(entry), fileVersion(entry))),
    saveToLibrary: (entry: ComputerEntry) =>
      runUnlessTooLarge(
        entry,
        async () => {
          const saved = await api.saveComputerFileToLibrary(entry.path);
          // Comes before the page check, so the library's list is refreshed even if the user has
          // moved on.
          void client.invalidateQueries({ queryKey: ['workspace-files-flat'] });
          if (!isPageCurrent()) return;
          toast.success(
            t('computer.savedToLibrary', { name: shownFileName(saved.name || fileNameOf(entry)) }),
          );
        },
        saveFailure,
      ),
    // Skips the size check, since no content is read, and works for folders too.
    async copyPath({ path }: ComputerEntry) {
      try {
        // With the root "/work", "a/b.txt" is copied as "/work/a/b.txt". Before the first page has
        // loaded the root is unknown, and the relative path is copied.
        await copyText(rootPath ? `${rootPath}/${path}` : path);
        void copiedAsync();
        toast.success(t('computer.pathCopied'));
      } catch {
        toast.show(t('computer.fileFailed'), 'error');
      }
    },
  };
}
