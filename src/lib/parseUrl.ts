import { toASCII } from 'punycode.js';

const NEVER_IN_SITES = /[\0-\x20#%/:<>?@[\\\]^|]/;

/** As it is asked for: "аpple.com" in Cyrillic letters would look like the other one. Browsers do the same. */
function sentSite(site: string): string {
  const plain = site
    .replace(/\p{Default_Ignorable_Code_Point}/gu, '')
    .normalize('NFKC')
    .toLowerCase();
  if (NEVER_IN_SITES.test(plain)) throw new TypeError('No site');
  return toASCII(plain);
}

/** An address taken apart, or null for a text that is none. */
export function parseUrl(address: string, base?: string): URL | null {
  try {
    const target = new URL(address, base);
    // Phones leave it as it was written.
    if (/[^\0-\x7f]/.test(target.hostname)) target.hostname = sentSite(target.hostname);
    return target;
  } catch {
    return null;
  }
}
