/*
 * Runs steps of the same name one after another, while steps of different names don't wait for
 * each other.
 */
import type * as Device from '@/platform/storage/openWindows';
import { keptTable } from '../../device';

const steps = keptTable<Promise<unknown>>('steps of windows');
export const oneWindowAtATime: typeof Device.oneWindowAtATime = (name, step) => {
  const turn = (steps.get(name) ?? Promise.resolve()).then(step);
  // The stored promise swallows a failure so that the next step still runs; the caller gets the
  // rejection through `turn`.
  steps.set(
    name,
    turn.catch(() => {}),
  );
  return turn;
};

export const joinWindows: typeof Device.joinWindows = () => () => {};
