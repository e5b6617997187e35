const questions = new Set<() => boolean>();

/**
 * `isAsked` is called whenever the news sheet could open. While it returns true, for example because a
 * question is open, the sheet waits.
 */
export function holdWhatsNewWhile(isAsked: () => boolean): () => void {
  questions.add(isAsked);
  return () => void questions.delete(isAsked);
}

export const isWhatsNewHeld = () => [...questions].some((isAsked) => isAsked());
