export type Queue = <T>(step: () => Promise<T>) => Promise<T>;

/** Steps run one after another, in the order asked for. One that fails doesn't keep the next from running. */
export function createQueue(): Queue {
  let last: Promise<unknown> = Promise.resolve();
  return (step) => {
    const turn = last.then(step);
    last = turn.catch(() => {});
    return turn;
  };
}
