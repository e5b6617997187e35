/** For secrets: no autofill, no spell check. */
export const PRIVATE_TYPING = {
  autoComplete: 'off',
  importantForAutofill: 'no',
  spellCheck: false,
} as const;
