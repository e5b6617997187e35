import { getRandomValues } from 'expo-crypto';

export const randomBytes = (count: number): Uint8Array => getRandomValues(new Uint8Array(count));

/** `crypto.randomUUID` exists only on https pages. */
export function randomUuid(): string {
  const bytes = randomBytes(16);
  // Two bytes contain the version (4) and the variant.
  const hex = Array.from(bytes, (byte, index) => {
    const value = index === 6 ? (byte & 0x0f) | 0x40 : index === 8 ? (byte & 0x3f) | 0x80 : byte;
    return value.toString(16).padStart(2, '0');
  }).join('');
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, '$1-$2-$3-$4-$5');
}
