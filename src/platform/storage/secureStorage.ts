import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { readInTime } from './readInTime';

/** Encrypted and excluded from backups. Keys may contain letters, digits, ".", "-" and "_". */
export const secureStorage = readInTime({
  getItem: getItemAsync,
  setItem: setItemAsync,
  removeItem: deleteItemAsync,
});
