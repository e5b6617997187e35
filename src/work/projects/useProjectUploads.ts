import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { PickedFile } from '@/files/pickedFile';
import { isStorageFull, userErrorMessage } from '@/i18n/errorWording';
import { joinNames } from '@/i18n/joinNames';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/notices/useToast';
import { projectsWithWaitingFiles, uploadToProject } from './projectUploads';

export function useProjectUploads() {
  const { t, i18n } = useTranslation();
  const client = useQueryClient();
  const toast = useToast();
  return async (projectId: string, files: readonly PickedFile[]) => {
    const refused = await uploadToProject(client, projectId, files);
    if (!refused.length) return;
    const storageFull = refused.find(({ failure }) => isStorageFull(failure));
    const reason = storageFull ? userErrorMessage(storageFull.failure) : t('common.saveFailed');
    const names = joinNames(
      refused.map(({ file }) => file.name),
      i18n.language,
    );
    toast.errorAsWritten(`${reason}: ${names}`);
  };
}

/** Continues uploads that were interrupted when the app ended. */
export function InterruptedProjectUploads() {
  const uploadFiles = useProjectUploads();
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once when mounted
  useEffect(() => {
    // Without new files, only the waiting ones are uploaded.
    void projectsWithWaitingFiles().then((ids) => ids.map((id) => uploadFiles(id, [])));
  }, []);
  return null;
}
