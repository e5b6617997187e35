/*
 * Makes share passwords from random 32-bit numbers, one for each character, and checks the length
 * of entered ones.
 */
import { randomBytes } from '@/platform/system/random';

/** Without characters that look alike, such as "l" and "1". */
const ALPHABET = 'abcdefghjkmnpqrstuvwxyz23456789';

export function generateSharePassword(length = 6): string {
  const numbers = new Uint32Array(randomBytes(4 * length).buffer);
  return Array.from(numbers, (number) => ALPHABET[number % ALPHABET.length]).join('');
}

export function validSharePassword(password: unknown): boolean {
  // Spreading counts code points, so an emoji such as "🍎" counts as one character.
  const { length } = [...String(password ?? '').trim()];
  return length >= 4 && length <= 32;
}
