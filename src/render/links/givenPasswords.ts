import { miniAppSiteHost, miniAppTokenFromUrl } from './miniAppLinks';
import { parseShareViewerLink } from './shareViewerLinks';

/** Those that came along with a link. They never leave the memory. */
const passwords = new Map<string, string>();

const keyOf = (link: string) =>
  parseShareViewerLink(link)?.token ?? miniAppTokenFromUrl(link) ?? miniAppSiteHost(link);

export function noteGivenPassword(link: string, password: string) {
  const key = keyOf(link);
  if (key) passwords.set(key, password);
}

/** Each is tried once. `shared`: a link, or the token in it. */
export function takeGivenPassword(shared: string): string | null {
  const key = keyOf(shared) ?? shared;
  const password = passwords.get(key) ?? null;
  passwords.delete(key);
  return password;
}

export const forgetGivenPasswords = () => passwords.clear();
