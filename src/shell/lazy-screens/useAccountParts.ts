import * as accountParts from './accountParts';

export const useAccountParts = (): typeof accountParts | null => accountParts;
