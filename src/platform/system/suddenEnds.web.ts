/** A browser tab may be closed at any time. */
export const SUDDEN_ENDS_ARE_CRASHES: boolean = false;
