/*
 * Uploads picked files to a project one after the other, with the composer draft of that project
 * as the queue. New files are appended to the draft, and a file leaves it once its upload has
 * succeeded or been refused. A shared store of project ids allows one running loop per project and
 * also tells the interface that an upload is going on.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import {
  draftNamesOf,
  keepComposerDraft,
  readComposerDraft,
  restoreComposerDrafts,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { filesDraft, projectOfDraft } from '@/composer/drafts/projectDrafts';
import { STAGED_UPLOAD_TRIES, withUploadRetries } from '@/composer/uploads/uploadRetries';
import type { PickedFile } from '@/files/pickedFile';
import { createStore } from '@/lib/store';
import { refetchProject } from '@/work/library/projectQueries';
import { uploadLibraryFile } from '@/work/library/uploadLibraryFile';

const uploadingProjects = createStore<readonly string[]>([]);

export const useIsUploading = (projectId: string) => uploadingProjects.use((ids) => ids.includes(projectId));

type RefusedFile = { readonly file: PickedFile; readonly failure: unknown };

/** Ids of projects with files whose upload was interrupted. */
export async function projectsWithWaitingFiles(): Promise<readonly string[]> {
  await restoreComposerDrafts();
  // The comparison with the name of the files draft leaves out other drafts that belong to a
  // project.
  return draftNamesOf(session.getUserId() ?? '').flatMap((name) => {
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
): Promise<readonly RefusedFile[]> {
  const ownerId = session.getUserId();
  // The owner is fixed at the start, so that files are neither attached nor removed from the queue
  // under another account.
  const isSameUser = () => session.getUserId() === ownerId;
  const draftName = filesDraft(projectId);
  await restoreComposerDrafts();
  const waiting = () => readComposerDraft(ownerId, draftName)?.files ?? [];
  const saveWaiting = (files: readonly PickedFile[]) =>
    keepComposerDraft(ownerId, draftName, { ...emptyDraft(), files });
  // This comes before the check for a running upload, since that loop finds the new files only in
  // the draft.
  if (picked.length) saveWaiting([...waiting(), ...picked]);
  // The running upload also takes the files that were just added.
  if (uploadingProjects.get().includes(projectId)) return [];

  const withRetries = <T>(job: () => Promise<T>) =>
    withUploadRetries(job, { tries: STAGED_UPLOAD_TRIES, keepGoing: isSameUser });
  const uploadFile = async (file: PickedFile) => {
    const stored = await withRetries(() => uploadLibraryFile(client, file));
    const fileIds = stored.flatMap(({ file_id }) => file_id || []);
    if (isSameUser() && fileIds.length) await withRetries(() => api.addProjectFiles(projectId, fileIds));
  };

  const refused: RefusedFile[] = [];
  uploadingProjects.set([...uploadingProjects.get(), projectId]);
  // Reads the draft again for each round instead of looping over a copy, which would miss files
  // added meanwhile.
  const nextFile = () => waiting()[0];
  for (let file = nextFile(); file; file = nextFile()) {
    // An error becomes a value here, so one refused file doesn't stop the ones behind it.
    const failure: unknown = await uploadFile(file).catch((reason: unknown) => reason);
    // After a sign-out, the upload continues with the next sign-in.
    if (!isSameUser()) break;
    // New files go to the end, so the first is still the one just handled: if C is added while A
    // of A and B uploads, B and C remain.
    saveWaiting(waiting().slice(1));
    if (failure) refused.push({ file, failure });
    else await refetchProject(client, projectId);
  }
  // Also reached after a sign-out; otherwise a later call would take the loop for running and
  // return early.
  uploadingProjects.set(uploadingProjects.get().filter((id) => id !== projectId));
  return refused;
}
