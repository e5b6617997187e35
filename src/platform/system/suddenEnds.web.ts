/** Pages are closed and loaded anew at any moment. */
export const SUDDEN_ENDS_ARE_CRASHES: boolean = false;
