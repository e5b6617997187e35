import type * as Device from '@/platform/storage/openWindows';
import { keptTable } from '../../device';

const open = keptTable<true>('windows');
const given: unknown = Reflect.get(globalThis, 'testedWindow');
const own = typeof given === 'string' ? given : '';
if (own) open.set(own, true);

export const ownWindow: typeof Device.ownWindow = async () => own;
export const otherWindows: typeof Device.otherWindows = async () =>
  new Set([...open.keys()].filter((name) => name !== own));

const steps = keptTable<Promise<unknown>>('steps of windows');
export const oneWindowAtATime: typeof Device.oneWindowAtATime = (name, step) => {
  const turn = (steps.get(name) ?? Promise.resolve()).then(step);
  steps.set(
    name,
    turn.catch(() => {}),
  );
  return turn;
};

const listeners = keptTable<(words: unknown) => void>('listeners of windows');
export const joinWindows: typeof Device.joinWindows = (name, hear) => {
  const id = `${own}:${name}`;
  listeners.set(id, hear);
  return (words) => {
    for (const [other, listener] of listeners) {
      if (!own || other === id || !other.endsWith(`:${name}`)) continue;
      setImmediate(listener, words);
    }
  };
};

/** Modules loaded from now on run in this browser window; without a name, on a phone. */
export const enterWindow = (name = '') => Reflect.set(globalThis, 'testedWindow', name);
export const closeWindow = (name: string) => open.delete(name);
