import type { AppRevision } from '@/api/endpoints/work/miniApps';
import { oneLine } from '@/lib/oneLine';

/** As it is listed: the oldest has number 1. Without an id it is the present state, which is kept nowhere else. */
export type AppVersion = {
  readonly number: number;
  readonly id: string | null;
  readonly at: string;
  readonly note: string;
  readonly isCurrent: boolean;
};

/** The newest first, as they come. The app may have changed since the last of them. */
export function appVersions(revisions: readonly AppRevision[], updatedAt: string): readonly AppVersion[] {
  const isKept = revisions[0]?.is_current === true;
  const kept = revisions.map(({ id, created_at, note }, place) => ({
    number: revisions.length - place,
    id,
    at: created_at ?? '',
    note: oneLine(note ?? ''),
    isCurrent: isKept && place === 0,
  }));
  const present = { number: revisions.length + 1, id: null, at: updatedAt, note: '', isCurrent: true };
  return isKept ? kept : [present, ...kept];
}
