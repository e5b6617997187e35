import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { ProjectFile } from '@/api/endpoints/work/projects';
import { assertRequestOwner } from '@/api/request/requestOwner';
import { session } from '@/api/session/session';
import { dropFromProject } from '@/cache/cacheEdits';
import { deleteEach } from '@/cache/deleteEach';
import type { PickedFile } from '@/composer/attachments/pickedFile';
import { pickDocuments } from '@/composer/attachments/pickers';
import { isStorageFull, userErrorMessage } from '@/i18n/errorWording';
import { joinNames } from '@/i18n/joinNames';
import { useTranslation } from '@/i18n/translation';
import { runEach } from '@/lib/runEach';
import { useToast } from '@/ui/toast/ToastProvider';
import { holdWhile } from '@/update/calm/holds';
import { storeFile } from '@/work/library/storeFile';

/** Brings files into a project and takes them out again. They stay in the library. */
export function useProjectFiles(projectId: string, refresh: () => Promise<unknown>) {
  const { t, i18n } = useTranslation();
  const client = useQueryClient();
  const toast = useToast();
  const [uploading, setUploading] = useState(false);

  const attach = async (fileIds: readonly string[]) => {
    if (!fileIds.length) return;
    try {
      await api.addProjectFiles(projectId, fileIds);
      await refresh();
    } catch (reason) {
      toast.error(userErrorMessage(reason, t('common.saveFailed')), t('common.saveFailed'));
    }
  };

  /** One by one: whatever keeps some of them out, the others are in. Gives those that aren't, and why. */
  const bringIn = async (picked: readonly PickedFile[]) => {
    const ownerId = session.getUserId();
    let reason = t('common.saveFailed');
    const bring = async (file: PickedFile) => {
      assertRequestOwner(ownerId);
      const stored = await storeFile(client, file);
      assertRequestOwner(ownerId);
      const fileIds = stored.flatMap(({ file_id }) => file_id || []);
      if (fileIds.length) await api.addProjectFiles(projectId, fileIds);
      await refresh();
    };
    const orTell = (file: PickedFile) =>
      bring(file).catch((failure) => {
        if (isStorageFull(failure)) reason = userErrorMessage(failure);
        throw failure;
      });
    return { refused: await runEach(picked, orTell, 1), reason };
  };

  const upload = async () => {
    const picked = await pickDocuments().catch(() => null);
    if (!picked) return toast.error(t('common.saveFailed'));
    if (!picked.length) return;
    setUploading(true);
    const { refused, reason } = await holdWhile(() => bringIn(picked));
    setUploading(false);
    if (!refused.length) return;
    const names = joinNames(
      refused.map(({ name }) => name),
      i18n.language,
    );
    toast.errorAsWritten(`${reason}: ${names}`);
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

  return { uploading, upload, attach, remove };
}

export type ProjectFileWork = ReturnType<typeof useProjectFiles>;
