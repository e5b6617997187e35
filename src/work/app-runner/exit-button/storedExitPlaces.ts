import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { type ExitRest, type ExitRests, exitRestsFrom } from './exitPlace';

const KEY = 'duriv-app-exit-rest';

/** The places at the edge of the screen where the user left the exit button. */
const rests = createStore<ExitRests>(exitRestsFrom(null));
let isReading = false;
let wasMoved = false;

export function useExitRests(): ExitRests {
  if (!isReading) {
    isReading = true;
    keyValueStorage.getItem(KEY).then(
      // The user may have dragged the button while the stored position was being read.
      (stored) => wasMoved || rests.set(exitRestsFrom(stored)),
      () => {},
    );
  }
  return rests.use();
}

export function saveExitRest(orientation: keyof ExitRests, rest: ExitRest) {
  wasMoved = true;
  const { portrait, landscape } = rests.get();
  const next = orientation === 'portrait' ? { portrait: rest, landscape } : { portrait, landscape: rest };
  rests.set(next);
  keyValueStorage.setItem(KEY, JSON.stringify(next)).catch(() => {});
}
