const questions = new Set<() => boolean>();

/**
 * `isAsked` is called whenever the news sheet could open. While it returns true, for example because a
 * question is open, the sheet waits.
 */
export function newsWaitWhile(isAsked: () => boolean): () => void {
  questions.add(isAsked);
  return () => void questions.delete(isAsked);
}

export const newsMustWait = () => [...questions].some((isAsked) => isAsked());
