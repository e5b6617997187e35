/** Nobody else is to keep or to correct what is typed here. */
export const PRIVATE_TYPING = {
  autoComplete: 'off',
  importantForAutofill: 'no',
  spellCheck: false,
} as const;
