function decode(parameter: string): string {
  try {
    return decodeURIComponent(parameter.replaceAll('+', ' '));
  } catch {
    return parameter;
  }
}

/** Identifies a video independently of the origin and access token in its address. */
export function videoShareKey(address: string): string {
  const [target = ''] = address.replace(/^[a-z][a-z\d+.-]*:\/\/[^/?#]*/i, '').split('#');
  const [path = '', ...query] = target.split('?');
  const parameters = query
    .join('?')
    .split('&')
    .filter((parameter) => parameter && !parameter.startsWith('token='))
    .map(decode)
    .sort();
  return parameters.length ? `${path}?${parameters.join('&')}` : path;
}
