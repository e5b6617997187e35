import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { LibraryFile } from '@/api/endpoints/work/library';
import { createSendOrFind, sendOrFind } from '@/api/request/lostAnswers';
import type { PickedFile } from '@/files/pickedFile';
import { workspaceFilesQuery } from './libraryFiles';

type Files = readonly LibraryFile[];

const sendOnce = createSendOrFind<Files>();

/** If the response is lost, looks for the file in the library instead of uploading it twice. */
export async function uploadLibraryFile(client: QueryClient, file: PickedFile): Promise<Files> {
  const { name, size } = file;
  const cachedFiles = client.getQueryData(workspaceFilesQuery.queryKey)?.files;
  const filesBefore = cachedFiles ?? (await api.kbAllFiles().catch(() => null));
  const knownIds = new Set(filesBefore?.map(({ file_id }) => file_id));
  const find = async () => {
    const files = filesBefore ? await api.kbAllFiles() : [];
    const stored = files.find(
      (one) => !knownIds.has(one.file_id) && one.name === name && (!size || one.size === size),
    );
    return stored && [stored];
  };
  const send = () => api.uploadKbFiles([file]);
  // Without a size, another file with the same name could be mistaken for this one.
  return size ? sendOnce(`${name}\n${size}`, send, find) : sendOrFind(send, find);
}
