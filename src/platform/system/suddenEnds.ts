/** On phones, an app that ends without going to the background first has crashed. */
export const SUDDEN_ENDS_ARE_CRASHES: boolean = true;
