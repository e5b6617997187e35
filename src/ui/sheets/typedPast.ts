/** Phones write into the field that has their keyboard. */
export function useTypedPast(_isAsked: boolean, _onTyped: () => void) {}
