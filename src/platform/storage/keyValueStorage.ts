/*
 * Passes texts by key on to AsyncStorage. readInTime puts its time limit on getItem alone; the
 * other methods wait as long as the device takes.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { readInTime } from './readInTime';
import type { KeyValueStorage } from './textStorage';

export const keyValueStorage = readInTime<KeyValueStorage>({
  getItem: (key) => AsyncStorage.getItem(key),
  setItem: (key, value) => AsyncStorage.setItem(key, value),
  removeItem: (key) => AsyncStorage.removeItem(key),
  getAllKeys: () => AsyncStorage.getAllKeys(),
  removeMany: (keys) => AsyncStorage.multiRemove(keys),
});
