import { isCutOff, subscribeCutOff } from './connectionStatus';

const awaited = new Map<string, () => void>();
let stop: (() => void) | null = null;

/** Does something once the server can be reached again. What is given later under the same name takes its place. */
export function onceBack(name: string, go: () => void) {
  awaited.set(name, go);
  stop ??= subscribeCutOff(() => {
    if (isCutOff()) return;
    stop?.();
    stop = null;
    const all = [...awaited.values()];
    awaited.clear();
    for (const one of all) one();
  });
}
