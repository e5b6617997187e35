import { createEvent } from '@/lib/event';

let quiescing = false;
let snapshotAt = 0;
const changed = createEvent();

/** While set, all screens are unmounted and long connections closed, so that the app can restart. */
export function setAppQuiescing(next: boolean) {
  if (next === quiescing) return;
  quiescing = next;
  changed.emit();
}

export const appQuiescing = () => quiescing;
export const onAppQuiesce = changed.subscribe;

/** When the account feed last sent a complete snapshot. */
export function noteActivitySnapshot(at = Date.now()) {
  snapshotAt = at;
}

export const activitySnapshotAt = () => snapshotAt;
