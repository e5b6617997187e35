import { openURL } from 'expo-linking';

export const openAddress = async (address: string): Promise<void> => {
  await openURL(address);
};
