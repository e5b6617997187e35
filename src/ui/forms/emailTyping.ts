/** What a phone's keyboard must know to write an e-mail address. */
export const EMAIL_TYPING = {
  keyboardType: 'email-address',
  autoComplete: 'email',
  autoCapitalize: 'none',
  autoCorrect: false,
  maxLength: 254,
} as const;
