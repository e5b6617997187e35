export type Queue = <T>(step: () => Promise<T>) => Promise<T>;

/** Runs steps one after another. If one fails, the next still runs. */
export function createQueue(): Queue {
  let last: Promise<unknown> = Promise.resolve();
  return (step) => {
    const result = last.then(step);
    last = result.catch(() => {});
    return result;
  };
}
