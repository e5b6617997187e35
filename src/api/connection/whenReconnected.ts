import { isCutOff, subscribeCutOff } from './connectionStatus';

const awaited = new Map<string, () => void>();
let stop: (() => void) | null = null;

export function whenReconnected(name: string, go: () => void) {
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
