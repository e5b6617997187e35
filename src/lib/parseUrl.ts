import { toASCII } from 'punycode.js';

const NEVER_IN_SITES = /[\0-\x20#%/:<>?@[\\\]^|]/;

/** Converts a host to ASCII, as browsers do: "аpple.com" with a Cyrillic "а" becomes "xn--pple-43d.com". */
function sentSite(site: string): string {
  const plain = site
    .replace(/\p{Default_Ignorable_Code_Point}/gu, '')
    .normalize('NFKC')
    .toLowerCase();
  if (NEVER_IN_SITES.test(plain)) throw new TypeError('No site');
  return toASCII(plain);
}

export function parseUrl(address: string, base?: string): URL | null {
  try {
    const target = new URL(address, base);
    // On phones, `URL` doesn't convert the host to ASCII.
    if (/[^\0-\x7f]/.test(target.hostname)) target.hostname = sentSite(target.hostname);
    return target;
  } catch {
    return null;
  }
}
