/** Phones have no arrow keys. */
export function useArrowKeys(_turn: (step: 1 | -1) => void) {}
