/** Phones tell of no letters. Their keys begin at the backdrop, where they press nothing. */
export function useTypedPast(_isAsked: boolean, _onTyped: () => void) {}
