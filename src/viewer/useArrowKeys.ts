export function useArrowKeys(_turn: (step: 1 | -1) => void) {}
