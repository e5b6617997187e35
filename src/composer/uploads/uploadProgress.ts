import { withEntry } from '@/lib/changedCopies';
import { clamp } from '@/lib/clamp';
import { createStore } from '@/lib/store';

/** From 0 to 100 percent, or `STAGED_UPLOAD_FAILED` if the upload can be tried again. */
export type StagedUpload = number;

export const STAGED_UPLOAD_FAILED = -1;

/** By the URI of the file on the device. */
const uploads = createStore<ReadonlyMap<string, StagedUpload>>(new Map());

export function setStagedUpload(uri: string, value: StagedUpload | null): void {
  const isPercent = value !== null && value !== STAGED_UPLOAD_FAILED;
  const stored = isPercent ? clamp(Math.round(value), 0, 100) : value;
  if ((uploads.get().get(uri) ?? null) === stored) return;
  uploads.set(withEntry(uploads.get(), uri, stored));
}

export const getStagedUpload = (uri: string): StagedUpload | undefined => uploads.get().get(uri);

export const useStagedUpload = (uri: string): StagedUpload | undefined => uploads.use((all) => all.get(uri));
