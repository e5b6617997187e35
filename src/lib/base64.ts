// Passing more arguments to `String.fromCharCode` overflows the stack of some engines.
const CODES_AT_ONCE = 4096;

export function toBase64(bytes: Uint8Array): string {
  let characters = '';
  for (let start = 0; start < bytes.length; start += CODES_AT_ONCE) {
    // `Reflect.apply`, because spread syntax is thirty times slower on phones.
    characters += Reflect.apply(String.fromCharCode, null, bytes.subarray(start, start + CODES_AT_ONCE));
  }
  return btoa(characters);
}

export function fromBase64(data: string): Uint8Array<ArrayBuffer> {
  const characters = atob(data);
  const bytes = new Uint8Array(characters.length);
  for (let index = 0; index < characters.length; index += 1) bytes[index] = characters.charCodeAt(index);
  return bytes;
}
