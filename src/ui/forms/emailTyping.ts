export const EMAIL_TYPING = {
  keyboardType: 'email-address',
  autoComplete: 'email',
  autoCapitalize: 'none',
  autoCorrect: false,
  maxLength: 254,
} as const;
