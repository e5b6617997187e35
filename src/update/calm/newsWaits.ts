const questions = new Set<() => boolean>();

/** Asked whenever news could come up: they wait while anything needs the user, who has it in front. */
export function newsWaitWhile(isAsked: () => boolean): () => void {
  questions.add(isAsked);
  return () => void questions.delete(isAsked);
}

export const newsMustWait = () => [...questions].some((isAsked) => isAsked());
