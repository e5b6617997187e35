/** A phone's app that is gone without having been sent away first has crashed. */
export const SUDDEN_ENDS_ARE_CRASHES: boolean = true;
