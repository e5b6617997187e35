/** Phones have no keys to turn pages with. */
export function useArrowKeys(_turn: (step: 1 | -1) => void) {}
