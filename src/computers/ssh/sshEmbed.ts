import type { UiLanguage } from '@/i18n/languages';
import { cutText } from '@/lib/cutText';
import { parseJson } from '@/lib/parseJson';
import { parseUrl } from '@/lib/parseUrl';
import { oneOf, record, text } from '@/lib/readers';
import type { Scheme } from '@/ui/theme/palettes';
import { isSshServer } from '../computerRoutes';

const PATH = '/web/ssh-embed';
const MAX_NAME_LENGTH = 80;

export function sshPageAddress(origin: string, deviceId: string): string {
  const query = isSshServer(deviceId) ? `?device=${encodeURIComponent(deviceId)}` : '';
  return `${parseUrl(origin)?.origin ?? origin}${PATH}${query}`;
}

export function isSshPage(address: string, pageAddress: string): boolean {
  const url = parseUrl(address);
  return url !== null && url.origin === parseUrl(pageAddress)?.origin && url.pathname === PATH;
}

export type SshEmbedMessage =
  { readonly kind: 'ssh-ready' | 'ssh-close' } | { readonly kind: 'ssh-saved'; readonly name: string };

const readMessage = record(
  { kind: oneOf('ssh-ready', 'ssh-close', 'ssh-saved') },
  { device: text, name: text },
);

export function readSshMessage(data: string): SshEmbedMessage | null {
  const message = readMessage(parseJson(data));
  if (!message) return null;
  const { kind, device, name } = message;
  if (kind !== 'ssh-saved') return { kind };
  return /^ssh-[0-9a-f]+$/.test(device ?? '') ? { kind, name: cutText(name ?? '', MAX_NAME_LENGTH) } : null;
}

/** Signs the web page in and sets its theme. Sending this message again renews the token. */
export const sshInitMessage = (token: string, theme: Scheme, language: UiLanguage): string =>
  JSON.stringify({ kind: 'ssh-init', token, theme, language });
