import { UNREAD_MS } from '@/lib/pressTimes';

/** Calls back when people can have read what has just come up. Gives what calls that off. */
export function onceReadable(act: () => void): () => void {
  const due = Date.now() + UNREAD_MS;
  let timer = setTimeout(() => {
    // A device that was busy has shown nothing meanwhile, and still has taps to tell of.
    timer = setTimeout(act, Math.min(Date.now() - due, UNREAD_MS));
  }, UNREAD_MS);
  return () => clearTimeout(timer);
}

/** A wait until people can have read what has come up, however often they press meanwhile. */
export function createReading() {
  let stopWaiting: (() => void) | null = null;
  const begin = () => {
    stopWaiting?.();
    stopWaiting = onceReadable(() => {
      stopWaiting = null;
    });
  };
  return {
    begin,
    end() {
      stopWaiting?.();
      stopWaiting = null;
    },
    isOver: () => stopWaiting === null,
  };
}

/** A wait until the finger rests: one that taps on still means what was there before. */
export function createRest() {
  const { begin, isOver } = createReading();
  return {
    begin,
    /** Asked at each press, which begins the wait anew. */
    isOver() {
      if (!isOver()) begin();
      return isOver();
    },
  };
}
