import * as accountParts from './accountParts';

/** Null while a browser still loads the parts. */
export const useAccountParts = (): typeof accountParts | null => accountParts;
