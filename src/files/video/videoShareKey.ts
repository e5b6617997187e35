function plain(member: string): string {
  try {
    return decodeURIComponent(member.replaceAll('+', ' '));
  } catch {
    return member;
  }
}

/** Identifies a video independently of the origin and access token in its address. */
export function videoShareKey(address: string): string {
  const [target = ''] = address.replace(/^[a-z][a-z\d+.-]*:\/\/[^/?#]*/i, '').split('#');
  const [path = '', ...query] = target.split('?');
  const members = query
    .join('?')
    .split('&')
    .filter((member) => member && !member.startsWith('token='))
    .map(plain)
    .sort();
  return members.length ? `${path}?${members.join('&')}` : path;
}
