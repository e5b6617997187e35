import { miniAppSiteHost, miniAppTokenFromUrl } from './miniAppLinks';
import { readShareText } from './readShareText';
import { parseShareViewerLink } from './shareViewerLinks';

/** Those that came along with a link. They never leave the memory. */
const passwords = new Map<string, string>();

const keyOf = (link: string) =>
  parseShareViewerLink(link)?.token ?? miniAppTokenFromUrl(link) ?? miniAppSiteHost(link);

export function noteGivenPassword(link: string, password: string) {
  const key = keyOf(link);
  if (key) passwords.set(key, password);
}

/** Somebody opens a link out of a message, which may say its password, too. */
export function notePasswordBeside(link: string, message: string) {
  const given = readShareText(message);
  if (given.password && keyOf(given.link) === keyOf(link)) noteGivenPassword(link, given.password);
}

/** Each is tried once. `shared`: a link, or the token in it. */
export function takeGivenPassword(shared: string): string | null {
  const key = keyOf(shared) ?? shared;
  const password = passwords.get(key) ?? null;
  passwords.delete(key);
  return password;
}

export const forgetGivenPasswords = () => passwords.clear();
