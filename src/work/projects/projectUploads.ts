import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import {
  draftedConversations,
  keepComposerDraft,
  readComposerDraft,
  restoreComposerDrafts,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { filesDraft, projectOfDraft } from '@/composer/drafts/projectDrafts';
import { STAGED_UPLOAD_TRIES, withUploadRetries } from '@/composer/uploads/uploadRetries';
import type { PickedFile } from '@/files/pickedFile';
import { createStore } from '@/lib/store';
import { renewProject } from '@/work/library/projectQueries';
import { storeFile } from '@/work/library/storeFile';

const uploadingProjects = createStore<readonly string[]>([]);

export const useIsUploading = (projectId: string) => uploadingProjects.use((ids) => ids.includes(projectId));

type Refused = { readonly file: PickedFile; readonly failure: unknown };

export async function projectsWithFiles(): Promise<readonly string[]> {
  await restoreComposerDrafts();
  return draftedConversations(session.getUserId() ?? '').flatMap((name) => {
    const id = projectOfDraft(name);
    return id && name === filesDraft(id) ? id : [];
  });
}

/**
 * Files are stored as a draft until they are uploaded, so that closing the app loses none. Returns the files
 * that were refused.
 */
export async function uploadToProject(
  client: QueryClient,
  projectId: string,
  picked: readonly PickedFile[],
): Promise<readonly Refused[]> {
  const ownerId = session.getUserId();
  const isOwners = () => session.getUserId() === ownerId;
  const place = filesDraft(projectId);
  await restoreComposerDrafts();
  const waiting = () => readComposerDraft(ownerId, place)?.files ?? [];
  const keep = (files: readonly PickedFile[]) =>
    keepComposerDraft(ownerId, place, { ...emptyDraft(), files });
  if (picked.length) keep([...waiting(), ...picked]);
  if (uploadingProjects.get().includes(projectId)) return [];

  const retried = <T>(job: () => Promise<T>) =>
    withUploadRetries(job, { tries: STAGED_UPLOAD_TRIES, keepGoing: isOwners });
  const bring = async (file: PickedFile) => {
    const stored = await retried(() => storeFile(client, file));
    const fileIds = stored.flatMap(({ file_id }) => file_id || []);
    if (isOwners() && fileIds.length) await retried(() => api.addProjectFiles(projectId, fileIds));
  };

  const refused: Refused[] = [];
  uploadingProjects.set([...uploadingProjects.get(), projectId]);
  for (let [file] = waiting(); file; [file] = waiting()) {
    const failure: unknown = await bring(file).catch((reason: unknown) => reason);
    // After a sign-out, the upload continues with the next sign-in.
    if (!isOwners()) break;
    keep(waiting().slice(1));
    if (failure) refused.push({ file, failure });
    else await renewProject(client, projectId);
  }
  uploadingProjects.set(uploadingProjects.get().filter((id) => id !== projectId));
  return refused;
}
