import { useLazyScreens } from './lazyScreens';

/** Null until the scripts for signed-in users have loaded. */
export const useAccountParts = () => useLazyScreens(({ account }) => account?.accountParts ?? null);
