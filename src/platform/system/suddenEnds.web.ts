/** In browsers, a page can be closed or reloaded at any time. */
export const SUDDEN_ENDS_ARE_CRASHES: boolean = false;
