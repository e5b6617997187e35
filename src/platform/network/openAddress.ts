import { openURL } from 'expo-linking';

/** Asks the system for whatever opens the address. */
export const openAddress = async (address: string): Promise<void> => {
  await openURL(address);
};
