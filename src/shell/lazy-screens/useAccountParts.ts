import * as accountParts from './accountParts';

/** On phones, these parts are there from the start. */
export const useAccountParts = (): typeof accountParts | null => accountParts;
