import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { api } from '@/api/api';
import type { ProjectFile } from '@/api/endpoints/work/projects';
import { dropFromProject } from '@/cache/cacheEdits';
import { deleteEach } from '@/cache/deleteEach';
import { pickFor, takeLostPick } from '@/composer/attachments/lostPicks';
import type { PickedFile } from '@/composer/attachments/pickedFile';
import { pickDocuments } from '@/composer/attachments/pickers';
import { filesDraft } from '@/composer/drafts/projectDrafts';
import { isStorageFull, userErrorMessage } from '@/i18n/errorWording';
import { joinNames } from '@/i18n/joinNames';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/toast/ToastProvider';
import { uploadToProject, useIsUploading } from './projectUploads';

/** Brings files into a project and takes them out again. They stay in the library. */
export function useProjectFiles(projectId: string, refresh: () => Promise<unknown>) {
  const { t, i18n } = useTranslation();
  const client = useQueryClient();
  const toast = useToast();

  const attach = async (fileIds: readonly string[]) => {
    if (!fileIds.length) return;
    try {
      await api.addProjectFiles(projectId, fileIds);
      await refresh();
    } catch (reason) {
      toast.error(userErrorMessage(reason, t('common.saveFailed')), t('common.saveFailed'));
    }
  };

  const bringIn = async (picked: readonly PickedFile[]) => {
    const refused = await uploadToProject(picked, { client, projectId, onAdded: refresh });
    if (!refused.length) return;
    const full = refused.find(({ failure }) => isStorageFull(failure));
    const reason = full ? userErrorMessage(full.failure) : t('common.saveFailed');
    const names = joinNames(
      refused.map(({ file }) => file.name),
      i18n.language,
    );
    toast.errorAsWritten(`${reason}: ${names}`);
  };

  const place = filesDraft(projectId);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only who comes back finds something held up
  useEffect(() => {
    void takeLostPick(place).then(bringIn);
  }, [place]);

  const upload = async () => {
    const picked = await pickFor(place, pickDocuments).catch(() => null);
    if (!picked) return toast.error(t('common.saveFailed'));
    if (picked.length) await bringIn(picked);
  };

  const remove = async (files: readonly ProjectFile[]) => {
    const failed = await deleteEach(client, files, {
      edits: files.map(({ id }) => dropFromProject(projectId, 'files', id)),
      deleteOne: ({ id }) => api.removeProjectFile(projectId, id),
      renew: [['project', projectId], ['projects'], ['threads']],
    });
    if (!failed.length) return;
    toast.error(
      files.length === 1 ? t('common.deleteFailed') : t('select.moveFailed', { count: failed.length }),
    );
  };

  return { uploading: useIsUploading(projectId), upload, attach, remove };
}

export type ProjectFileWork = ReturnType<typeof useProjectFiles>;
