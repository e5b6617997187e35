import * as accountParts from './accountParts';

/** Null while a browser fetches them. */
export const useAccountParts = (): typeof accountParts | null => accountParts;
