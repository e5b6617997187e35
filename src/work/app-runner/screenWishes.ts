import { createTimers } from '@/lib/timers';
import type { AppRuntime } from './appMessages';

/** The screen turns when a page knows what it wants: some change their mind all the time. */
const SURE_AFTER_MS = 100;

/** While it turns, a phone hears no finger: whoever has had enough of it needs a moment to get out. */
const TURNS_APART_MS = 3000;

/** Follows what an app wants of the screen, as far as its user can keep up. */
export function createScreenWishes(current: () => AppRuntime, set: (runtime: AppRuntime) => void) {
  const timers = createTimers<'display' | 'turn'>();
  let turnedAt = Number.NEGATIVE_INFINITY;
  const change = (next: Partial<AppRuntime>) => set({ ...current(), ...next });
  return {
    follow({ display, orientation }: Partial<AppRuntime>) {
      if (display) timers.after('display', SURE_AFTER_MS, () => change({ display }));
      if (!orientation) return;
      timers.stop('turn');
      if (orientation === current().orientation) return;
      timers.after('turn', Math.max(turnedAt + TURNS_APART_MS - Date.now(), SURE_AFTER_MS), () => {
        turnedAt = Date.now();
        change({ orientation });
      });
    },
    stop: timers.stopAll,
  };
}
