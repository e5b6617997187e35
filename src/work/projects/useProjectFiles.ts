/*
 * Offers the actions for a project's files: upload from the device, add from the library, and
 * remove. Uploads share their state through `projectUploads`, so `uploading` is also true when
 * another component started them. Adding and removing go directly to the project.
 */
import { useQueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ProjectFile } from '@/api/endpoints/work/projects';
import { dropFromProject } from '@/cache/cacheEdits';
import { deleteEach } from '@/cache/deleteEach';
import { pickFor, useLostPick } from '@/composer/attachments/lostPicks';
import { pickDocuments } from '@/composer/attachments/pickers';
import { filesDraft } from '@/composer/drafts/projectDrafts';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/notices/useToast';
import { refetchProject } from '@/work/library/projectQueries';
import { useIsUploading } from './projectUploads';
import { useProjectUploads } from './useProjectUploads';

export function useProjectFiles(projectId: string) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const toast = useToast();
  const uploadFiles = useProjectUploads();

  // Errors aren't caught here, so the caller has to handle them. The project is fetched again only
  // after the files were added.
  const addFromLibrary = async (fileIds: readonly string[]) => {
    await api.addProjectFiles(projectId, fileIds);
    await refetchProject(client, projectId);
  };

  // The picker and `useLostPick` must use the same name, or files picked before a restart wouldn't
  // be found for this project.
  const draftName = filesDraft(projectId);
  // Android may end the app while the file picker is open.
  useLostPick(draftName, (files) => uploadFiles(projectId, files));
  const upload = async () => {
    // A picker that fails gives null, which leads to the toast instead of a rejected promise.
    const picked = await pickFor(draftName, pickDocuments).catch(() => null);
    if (!picked) return toast.error(t('common.saveFailed'));
    await uploadFiles(projectId, picked);
  };

  const remove = async (files: readonly ProjectFile[]) => {
    const failed = await deleteEach(client, files, {
      edits: files.map(({ id }) => dropFromProject(projectId, 'files', id)),
      // Takes the file out of this project by its id, with one request per file, so some can fail
      // while others succeed.
      deleteItem: ({ id }) => api.removeProjectFile(projectId, id),
      reload: [['project', projectId], ['projects'], ['threads']],
    });
    if (!failed.length) return;
    toast.error(
      files.length === 1 ? t('common.deleteFailed') : t('select.moveFailed', { count: failed.length }),
    );
  };

  return { uploading: useIsUploading(projectId), upload, addFromLibrary, remove };
}

/**
 * Derived from the hook, so components that receive this state follow its changes without a second
 * declaration.
 */
export type ProjectFilesState = ReturnType<typeof useProjectFiles>;
