import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import type { PickedFile } from '@/composer/attachments/pickedFile';
import {
  keepComposerDraft,
  readComposerDraft,
  restoreComposerDrafts,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { filesDraft } from '@/composer/drafts/projectDrafts';
import { STAGED_UPLOAD_TRIES, withUploadRetries } from '@/composer/uploads/uploadRetries';
import { createStore } from '@/lib/store';
import { storeFile } from '@/work/library/storeFile';

/** Projects into which files go up just now. */
const busy = createStore<readonly string[]>([]);

export const useIsUploading = (projectId: string) => busy.use((ids) => ids.includes(projectId));

type Refused = { readonly file: PickedFile; readonly failure: unknown };
type Uploads = { client: QueryClient; projectId: string; onAdded: () => Promise<unknown> };

/**
 * Brings files into a project one by one, after those that a reload or the end of the app has held up: until they are
 * in, they wait among the drafts. Gives those that can't be brought in.
 */
export async function uploadToProject(
  picked: readonly PickedFile[],
  { client, projectId, onAdded }: Uploads,
): Promise<readonly Refused[]> {
  const ownerId = session.getUserId();
  const isOwners = () => session.getUserId() === ownerId;
  const place = filesDraft(projectId);
  await restoreComposerDrafts();
  const waiting = () => readComposerDraft(ownerId, place)?.files ?? [];
  const keep = (files: readonly PickedFile[]) =>
    keepComposerDraft(ownerId, place, { ...emptyDraft(), files });
  if (picked.length) keep([...waiting(), ...picked]);
  if (busy.get().includes(projectId)) return [];

  const retried = <T>(job: () => Promise<T>) =>
    withUploadRetries(job, { tries: STAGED_UPLOAD_TRIES, keepGoing: isOwners });
  const bring = async (file: PickedFile) => {
    const stored = await retried(() => storeFile(client, file));
    const fileIds = stored.flatMap(({ file_id }) => file_id || []);
    if (isOwners() && fileIds.length) await retried(() => api.addProjectFiles(projectId, fileIds));
  };

  const refused: Refused[] = [];
  busy.set([...busy.get(), projectId]);
  for (let [file] = waiting(); file; [file] = waiting()) {
    const failure: unknown = await bring(file).catch((reason: unknown) => reason);
    // Signed in again, they go on with it.
    if (!isOwners()) break;
    keep(waiting().slice(1));
    if (failure) refused.push({ file, failure });
    else await onAdded();
  }
  busy.set(busy.get().filter((id) => id !== projectId));
  return refused;
}
