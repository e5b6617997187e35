import type { TextStorage } from './textStorage';

/** Browsers have no encrypted storage: enough for running the app locally. */
export const secureStorage: TextStorage = {
  getItem: async (key) => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  removeItem: async (key) => localStorage.removeItem(key),
};

// Another window has signed in or out: it goes for this one, too.
addEventListener('storage', ({ key, oldValue, newValue }) => {
  if (key === 'duriv.session.refresh' && !oldValue !== !newValue) location.reload();
});
