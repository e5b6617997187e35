export const SUDDEN_ENDS_ARE_CRASHES: boolean = false;
