import { isOwnApiUrl } from '@/api/addresses/mediaAddresses';
import { config } from '@/config';
import { parseUrl } from '@/lib/parseUrl';

/** Matches a host or word, alone or inside a URL. Chinese, Japanese and Korean text may follow without a space. */
const HOST_OR_WORD = /(?:\w+:\/\/)?((?:(?![\u3000-\ud7ff])[\p{L}\p{N}._-])+)(?:[/?#:]\S*)?/gu;
const IS_HOST = /\.\p{L}{2,}$/u;

const withoutWww = (host: string) => host.replace(/^www\./, '');

/** The host of the URL if the link's text names a different host; otherwise "". */
export function hostToShow(linkText: string, href: string): string {
  const target = parseUrl(href, config.webOrigin);
  if (!target?.hostname || isOwnApiUrl(target.href)) return '';
  const host = withoutWww(target.hostname);
  const namedHosts = [...linkText.matchAll(HOST_OR_WORD)]
    .map(([, name = '']) => name.split('.').filter(Boolean).join('.'))
    .filter((name) => IS_HOST.test(name));
  return namedHosts.some((name) => withoutWww(parseUrl(`https://${name}`)?.hostname ?? '') !== host)
    ? host
    : '';
}
