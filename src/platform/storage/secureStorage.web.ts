import type { TextStorage } from './textStorage';

/** Browsers have no encrypted storage; the web version is only used for local tests. */
export const secureStorage: TextStorage = {
  getItem: async (key) => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  removeItem: async (key) => localStorage.removeItem(key),
};

// Another tab has signed in or out.
addEventListener('storage', ({ key, oldValue, newValue }) => {
  if (key === 'duriv.session.refresh' && !oldValue !== !newValue) location.reload();
});
