/** For secrets: no autofill, no spell check. */
export const NO_AUTOFILL = {
  autoComplete: 'off',
  importantForAutofill: 'no',
  spellCheck: false,
} as const;
