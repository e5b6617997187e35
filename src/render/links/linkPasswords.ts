import { miniAppSiteHost, miniAppTokenFromUrl } from './miniAppLinks';
import { readShareText } from './readShareText';
import { parseShareViewerLink } from './shareViewerLinks';

/** Passwords that came with a link, by the link's token or host. Kept in memory only. */
const passwords = new Map<string, string>();

const keyOf = (link: string) =>
  parseShareViewerLink(link)?.token ?? miniAppTokenFromUrl(link) ?? miniAppSiteHost(link);

export function rememberLinkPassword(link: string, password: string) {
  const key = keyOf(link);
  if (key) passwords.set(key, password);
}

/** Call when a link in a message is opened: the message may also contain the link's password. */
export function rememberPasswordInMessage(link: string, message: string) {
  const shared = readShareText(message);
  if (shared.password && keyOf(shared.link) === keyOf(link)) rememberLinkPassword(link, shared.password);
}

/** Returns the password only once. */
export function takeLinkPassword(linkOrKey: string): string | null {
  const key = keyOf(linkOrKey) ?? linkOrKey;
  const password = passwords.get(key) ?? null;
  passwords.delete(key);
  return password;
}

export const forgetLinkPasswords = () => passwords.clear();
