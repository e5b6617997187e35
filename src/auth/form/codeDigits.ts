export const CODE_LENGTH = 6;

/**
 * A field cut off at six characters would lose a digit of "123 456", as messages write codes. Keyboards for Japanese
 * and Chinese write wide digits, too.
 */
export const codeDigits = (typed: string) => typed.normalize('NFKC').replace(/\D/g, '').slice(0, CODE_LENGTH);
