import type { TextStorage } from './textStorage';

/** Browsers have no encrypted storage. This one ends with the tab: enough for running the app locally. */
export const secureStorage: TextStorage = {
  getItem: async (key) => sessionStorage.getItem(key),
  setItem: async (key, value) => sessionStorage.setItem(key, value),
  removeItem: async (key) => sessionStorage.removeItem(key),
};
