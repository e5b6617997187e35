// The package brings no types.
declare module 'punycode.js' {
  export function toASCII(site: string): string;
  export function toUnicode(site: string): string;
}
