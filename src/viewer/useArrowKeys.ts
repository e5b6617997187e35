/** Phones have no arrow keys. */
export function useArrowKeys(_onArrow: (step: 1 | -1) => void) {}
