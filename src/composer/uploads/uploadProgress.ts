import { withEntry } from '@/lib/changedCopies';
import { createStore } from '@/lib/store';
import { within } from '@/lib/within';

/** Percent of an upload that runs or waits; `STAGED_UPLOAD_FAILED` when it can be tried again. */
export type StagedUpload = number;

export const STAGED_UPLOAD_FAILED = -1;

/** By local address. */
const uploads = createStore<ReadonlyMap<string, StagedUpload>>(new Map());

/** Null: the file has none any more. */
export function setStagedUpload(uri: string, value: StagedUpload | null): void {
  const isPercent = value !== null && value !== STAGED_UPLOAD_FAILED;
  const stored = isPercent ? within(Math.round(value), 0, 100) : value;
  if ((uploads.get().get(uri) ?? null) === stored) return;
  uploads.set(withEntry(uploads.get(), uri, stored));
}

export const getStagedUpload = (uri: string): StagedUpload | undefined => uploads.get().get(uri);

/** For the one tile that shows the file: the progress of others doesn't draw it. */
export const useStagedUpload = (uri: string): StagedUpload | undefined => uploads.use((all) => all.get(uri));
