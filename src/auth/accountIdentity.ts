const PROVIDERS: ReadonlyMap<string, string> = new Map([
  ['apple', 'Apple'],
  ['google', 'Google'],
  ['wechat', 'WeChat'],
]);

type Identified = {
  phone?: string | null;
  email?: string | null;
  social_providers?: readonly string[] | null;
};

/** How the user recognises the account: by its phone number, e-mail address or the service used to sign in. */
export function accountIdentity(account: Identified | null | undefined): string {
  if (!account) return '';
  const provider = account.social_providers?.find((one) => PROVIDERS.has(one)) ?? '';
  return account.phone || account.email || PROVIDERS.get(provider) || '';
}
