import { createStore } from '@/lib/store';

/** The ids of messages whose files are being uploaded. */
const uploading = createStore<ReadonlySet<string>>(new Set());

export function markMessageUploading(id: string, isUploading: boolean) {
  const ids = new Set(uploading.get());
  if (isUploading === ids.has(id)) return;
  if (isUploading) ids.add(id);
  else ids.delete(id);
  uploading.set(ids);
}

export const useMessageUploading = (id: string) => uploading.use((ids) => ids.has(id));
