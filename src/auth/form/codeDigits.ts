export const CODE_LENGTH = 6;

/**
 * NFKC turns the wide digits of Japanese and Chinese keyboards into ASCII. A `maxLength` of 6 on the field
 * would cut a pasted "123 456".
 */
export const codeDigits = (typed: string) => typed.normalize('NFKC').replace(/\D/g, '').slice(0, CODE_LENGTH);
