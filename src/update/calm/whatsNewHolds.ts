const questions = new Set<() => boolean>();

/** Keeps the news sheet closed while `isAsked` returns true, for example because a question is open. */
export function holdWhatsNewWhile(isAsked: () => boolean): () => void {
  questions.add(isAsked);
  return () => void questions.delete(isAsked);
}

export const isWhatsNewHeld = () => [...questions].some((isAsked) => isAsked());
