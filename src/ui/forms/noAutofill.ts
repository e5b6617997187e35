/** For API keys and logins of other sites, which neither autofill nor the spell checker may store. */
export const NO_AUTOFILL = {
  autoComplete: 'off',
  importantForAutofill: 'no',
  spellCheck: false,
} as const;
