import { createEvent } from '@/lib/event';

let quiescing = false;
let snapshotAt = 0;
const changed = createEvent();

/** While set, screens unmount and long connections close: the app is about to be switched to a new version. */
export function setAppQuiescing(next: boolean) {
  if (next === quiescing) return;
  quiescing = next;
  changed.emit();
}

export const appQuiescing = () => quiescing;
export const onAppQuiesce = changed.subscribe;

/** When the account's activity stream last told everything that is going on. */
export function noteActivitySnapshot(at = Date.now()) {
  snapshotAt = at;
}

export const activitySnapshotAt = () => snapshotAt;
