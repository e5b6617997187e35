import { isCutOff, subscribeCutOff } from './connectionStatus';

const waitingTasks = new Map<string, () => void>();
let unsubscribe: (() => void) | null = null;

/** Runs `task` once when the server can be reached again. A later task of the same name replaces it. */
export function whenReconnected(name: string, task: () => void) {
  waitingTasks.set(name, task);
  unsubscribe ??= subscribeCutOff(() => {
    if (isCutOff()) return;
    unsubscribe?.();
    unsubscribe = null;
    const tasks = [...waitingTasks.values()];
    waitingTasks.clear();
    for (const run of tasks) run();
  });
}
