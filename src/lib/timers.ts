/** Timers with names. Starting a timer again replaces the earlier one. */
export function createTimers<Name extends string | number>() {
  const running = new Map<Name, ReturnType<typeof setTimeout>>();
  const stop = (...names: readonly Name[]) => {
    for (const name of names) {
      // A name without a timer gives undefined, which clearTimeout ignores.
      clearTimeout(running.get(name));
      running.delete(name);
    }
  };
  return {
    after(name: Name, ms: number, step: () => void) {
      stop(name);
      const timer = setTimeout(() => {
        // Deleted before step runs, so that step may start the same name again and keep its new
        // entry.
        running.delete(name);
        step();
      }, ms);
      running.set(name, timer);
    },
    isRunning: (name: Name) => running.has(name),
    stop,
    // Spreading copies the keys before stop deletes them.
    stopAll: () => stop(...running.keys()),
  };
}
