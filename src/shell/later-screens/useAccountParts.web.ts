/*
 * Gives null in a browser until the account bundle has loaded.
 */
import { useLaterScreens } from './laterScreens';

export const useAccountParts = () => useLaterScreens(({ account }) => account?.accountParts ?? null);
