import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { withoutLimits } from './limitedStorage';
import { readInTime } from './readInTime';

/** Some devices take 2048 bytes a value, and a character has up to three. */
const LONGEST_VALUE = 680;

// The parts of a text are read in turn: one that never comes would hold up all that is read or stored after it.
const device = readInTime({ getItem: getItemAsync, setItem: setItemAsync, removeItem: deleteItemAsync });

/** Encrypted by the device; never part of a backup. */
export const secureStorage = readInTime(withoutLimits(device, LONGEST_VALUE));
