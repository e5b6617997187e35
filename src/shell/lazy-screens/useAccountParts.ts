import * as accountParts from './accountParts';

/** Null while a browser loads them. */
export const useAccountParts = (): typeof accountParts | null => accountParts;
