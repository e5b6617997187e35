/** The upload that may speak for a file of a chat. One that was replaced or taken back falls silent. */
const owners = new Map<string, PromiseLike<unknown>>();

/** Weakly held: a job that nobody needs any more goes. */
const settled = new WeakSet<PromiseLike<unknown>>();

const keyOf = (conversationId: string, uri: string) => `${conversationId}\n${uri}`;

export function setStagedOwner(
  conversationId: string,
  uri: string,
  job: PromiseLike<unknown> | null | undefined,
): void {
  if (job) owners.set(keyOf(conversationId, uri), job);
  else owners.delete(keyOf(conversationId, uri));
}

export const isStagedOwner = (conversationId: string, uri: string, job: PromiseLike<unknown>): boolean =>
  owners.get(keyOf(conversationId, uri)) === job;

export function trackStagedJob(job: PromiseLike<unknown>): void {
  const note = () => {
    settled.add(job);
  };
  job.then(note, note);
}

export const isStagedJobSettled = (job: PromiseLike<unknown>): boolean => settled.has(job);
