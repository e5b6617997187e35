import { createStore } from '@/lib/store';
import { createTimers } from '@/lib/timers';
import type { PicturePoint } from '../remote-picture/pictureZoom';

const SHOWN_MS = { min: 300, max: 1200 };

export type TapMark = { readonly id: number; readonly point: PicturePoint; readonly at: number };

/** Rings that mark taps until the computer has applied them. */
export function createTapMarks() {
  const marks = createStore<readonly TapMark[]>([]);
  const timers = createTimers<number>();
  let lastId = 0;

  const remove = (id: number) => marks.set(marks.get().filter((mark) => mark.id !== id));
  return {
    use: marks.use,
    add(point: PicturePoint): number {
      lastId += 1;
      const id = lastId;
      // Only the last two taps have rings.
      marks.set([...marks.get().slice(-1), { id, point, at: Date.now() }]);
      timers.after(id, SHOWN_MS.max, () => remove(id));
      return id;
    },
    /** Removes the ring, but not before the user could see it. */
    settle(id: number) {
      const mark = marks.get().find((one) => one.id === id);
      if (mark) timers.after(id, Math.max(0, mark.at + SHOWN_MS.min - Date.now()), () => remove(id));
    },
    clear() {
      timers.stopAll();
      if (marks.get().length) marks.set([]);
    },
  };
}
