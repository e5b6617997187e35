export const CODE_LENGTH = 6;

/**
 * Wide digits of Japanese and Chinese keyboards become plain ones, and the space in "123 456" is dropped. A
 * `maxLength` of 6 on the field would cut off the last digit instead.
 */
export const codeDigits = (typed: string) => typed.normalize('NFKC').replace(/\D/g, '').slice(0, CODE_LENGTH);
