/*
 * Builds the address of the captcha page and interprets what comes back from it. The query string
 * carries the action, language and look to the page. Replies arrive as JSON text and are narrowed
 * to four message types, with null for anything unknown or malformed. A separate check decides
 * where a link followed from the page may open.
 */
import type { UiLanguage } from '@/i18n/languages';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';

const MAX_HEIGHT = 440;

export type PageLook = { scheme: 'light' | 'dark'; surface: string; compact: boolean };

export function humanCheckUrl(apiRoot: string, action: string, language: UiLanguage, look: PageLook): string {
  // Accepts six hex digits only: "#1a2b3c" gives "1a2b3c", while "#fff" or a named colour gives
  // undefined and the `bg` parameter is left out.
  const background = /^#([\da-f]{6})$/i.exec(look.surface)?.[1];
  const query = [
    `action=${encodeURIComponent(action)}`,
    `lang=${encodeURIComponent(language)}`,
    `theme=${look.scheme}`,
    look.compact && 'size=compact',
    background && `bg=${background}`,
    'engine=auto',
  ];
  return `${apiRoot}/human-check?${query.filter(Boolean).join('&')}`;
}

type PageMessage =
  | { type: 'token'; token: string }
  | { type: 'interactive' }
  | { type: 'size'; height: number }
  | { type: 'failed' };

export function readPageMessage(text: string): PageMessage | null {
  const message = parseJson(text);
  if (!isRecord(message)) return null;
  const { type, token, height } = message;
  switch (type) {
    case 'token':
      return typeof token === 'string' ? { type, token } : null;
    case 'interactive':
      return { type };
    case 'size':
      // Rounds up so that no content is cut off, then limits the result: 300.2 becomes 301, 900
      // becomes 440 and -5 becomes 0.
      return typeof height === 'number' && Number.isFinite(height)
        ? { type, height: Math.min(MAX_HEIGHT, Math.max(0, Math.ceil(height))) }
        : null;
    case 'error':
    case 'timeout':
    case 'expired':
      return { type: 'failed' };
    default:
      return null;
  }
}

const withoutQuery = (address: string) => address.split('?')[0];

/** Links in the captcha, such as its privacy notice, open in the system's browser. */
export function whereToOpen(
  address: string,
  page: string,
  challengeOrigin: string | null,
): 'here' | 'browser' | 'nowhere' {
  if (address.startsWith('about:') || withoutQuery(address) === withoutQuery(page)) return 'here';
  // The added slash ends the host name, so a longer host that merely begins with the origin
  // doesn't match.
  if (challengeOrigin && address.startsWith(`${challengeOrigin}/`)) return 'here';
  return address.startsWith('https://') ? 'browser' : 'nowhere';
}
