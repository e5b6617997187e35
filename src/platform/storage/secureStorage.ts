import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { readInTime } from './readInTime';

/** Encrypted by the device; never part of a backup. Keys are made of letters, digits, ".", "-" and "_". */
export const secureStorage = readInTime({
  getItem: getItemAsync,
  setItem: setItemAsync,
  removeItem: deleteItemAsync,
});
