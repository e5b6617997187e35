export const EMAIL_INPUT = {
  keyboardType: 'email-address',
  autoComplete: 'email',
  autoCapitalize: 'none',
  autoCorrect: false,
  maxLength: 254,
} as const;
