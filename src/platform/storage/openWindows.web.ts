import { randomUuid } from '../system/random';

const KEY = 'duriv.window';
const LOCK = 'duriv.window:';
/** A page that is loaded anew waits so long for the one before it to go. */
const PATIENCE_MS = 1000;

/** The browser lets go of the lock when the window closes, however that comes about. */
const isFree = (id: string) =>
  new Promise<boolean>((resolve) => {
    const hold = () => {
      resolve(true);
      return new Promise<void>(() => {});
    };
    const signal = AbortSignal.timeout(PATIENCE_MS);
    navigator.locks.request(LOCK + id, { signal }, hold).catch(() => resolve(false));
  });

async function find(): Promise<string> {
  const known = sessionStorage.getItem(KEY);
  // Only secure pages have locks. A window that was duplicated brings the name of the other one along.
  if (known && (!navigator.locks || (await isFree(known)))) return known;
  const id = randomUuid();
  sessionStorage.setItem(KEY, id);
  if (navigator.locks) await isFree(id);
  return id;
}

let found: Promise<string> | null = null;

/** Tells the windows of the app apart, also when their pages are loaded anew. */
export function ownWindow(): Promise<string> {
  found ??= find();
  return found;
}

/** Other windows of the app that are open just now. */
export async function otherWindows(): Promise<ReadonlySet<string>> {
  const own = await ownWindow();
  const { held = [] } = (await navigator.locks?.query()) ?? {};
  const names = held.flatMap(({ name = '' }) => (name.startsWith(LOCK) ? name.slice(LOCK.length) : []));
  return new Set(names.filter((name) => name !== own));
}

export async function oneWindowAtATime<T>(name: string, step: () => Promise<T>): Promise<T> {
  return navigator.locks ? navigator.locks.request(`duriv.step:${name}`, step) : step();
}

/** Tells the other windows of the app something, and hears what they tell under the same name. */
export function joinWindows(name: string, hear: (words: unknown) => void, stay?: AbortSignal) {
  const channel = new BroadcastChannel(`duriv.${name}`);
  channel.onmessage = ({ data }) => hear(data);
  stay?.addEventListener('abort', () => channel.close());
  return (words: unknown) => channel.postMessage(words);
}
