import { toASCII } from 'punycode.js';

const FORBIDDEN_IN_HOST = /[\0-\x20#%/:<>?@[\\\]^|]/;

/** Converts a host to ASCII, as browsers do: "аpple.com" with a Cyrillic "а" becomes "xn--pple-43d.com". */
function asciiHost(host: string): string {
  const normalized = host
    .replace(/\p{Default_Ignorable_Code_Point}/gu, '')
    .normalize('NFKC')
    .toLowerCase();
  if (FORBIDDEN_IN_HOST.test(normalized)) throw new TypeError('Invalid host');
  return toASCII(normalized);
}

export function parseUrl(address: string, base?: string): URL | null {
  try {
    const target = new URL(address, base);
    // On phones, `URL` doesn't convert the host to ASCII.
    if (/[^\0-\x7f]/.test(target.hostname)) target.hostname = asciiHost(target.hostname);
    return target;
  } catch {
    return null;
  }
}
