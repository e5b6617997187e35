import type { AppRevision } from '@/api/endpoints/work/miniApps';
import { oneLine } from '@/lib/oneLine';

/** `number` is 1 for the oldest version. `id` is null for a current state that wasn't saved as a version. */
export type AppVersion = {
  readonly number: number;
  readonly id: string | null;
  readonly savedAt: string;
  readonly note: string;
  readonly isCurrent: boolean;
};

/** Newest first. If the app was changed after its last saved version, the current state comes first. */
export function appVersions(revisions: readonly AppRevision[], updatedAt: string): readonly AppVersion[] {
  const isCurrentSaved = revisions[0]?.is_current === true;
  const saved = revisions.map(({ id, created_at, note }, index) => ({
    number: revisions.length - index,
    id,
    savedAt: created_at ?? '',
    note: oneLine(note ?? ''),
    isCurrent: isCurrentSaved && index === 0,
  }));
  const unsaved = { number: revisions.length + 1, id: null, savedAt: updatedAt, note: '', isCurrent: true };
  return isCurrentSaved ? saved : [unsaved, ...saved];
}
