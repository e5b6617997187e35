import { createStore } from '@/lib/store';
import { createTimers } from '@/lib/timers';
import type { PicturePoint } from '../remote-picture/pictureZoom';

const SHOWN_MS = { least: 300, most: 1200 };

export type TapMark = { readonly id: number; readonly point: PicturePoint; readonly at: number };

export function createTapMarks() {
  const marks = createStore<readonly TapMark[]>([]);
  const timers = createTimers<number>();
  let last = 0;

  const remove = (id: number) => marks.set(marks.get().filter((mark) => mark.id !== id));
  return {
    use: marks.use,
    add(point: PicturePoint): number {
      last += 1;
      const id = last;
      marks.set([...marks.get().slice(-1), { id, point, at: Date.now() }]);
      timers.after(id, SHOWN_MS.most, () => remove(id));
      return id;
    },
    settle(id: number) {
      const mark = marks.get().find((one) => one.id === id);
      if (mark) timers.after(id, Math.max(0, mark.at + SHOWN_MS.least - Date.now()), () => remove(id));
    },
    clear() {
      timers.stopAll();
      if (marks.get().length) marks.set([]);
    },
  };
}
