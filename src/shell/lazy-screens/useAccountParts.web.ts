import { useLazyScreens } from './lazyScreens';

export const useAccountParts = () => useLazyScreens(({ account }) => account?.accountParts ?? null);
