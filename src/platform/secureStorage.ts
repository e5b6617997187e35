import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { withoutLimits } from './limitedStorage';
import { readInTime } from './readInTime';

/** Some devices take 2048 bytes a value, and a character has up to three. */
const LONGEST_VALUE = 680;

/** Encrypted by the device; never part of a backup. */
export const secureStorage = readInTime(
  withoutLimits({ getItem: getItemAsync, setItem: setItemAsync, removeItem: deleteItemAsync }, LONGEST_VALUE),
);
