/*
 * Validates and masks e-mail addresses, and filters the route to return to. The filter gives back
 * an accepted route unchanged and undefined for the rest; mini-app addresses are decoded and left
 * to `isMiniAppUrl`.
 */
import { isMiniAppUrl } from '@/render/links/miniAppLinks';

export const EMAIL_RE = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
export const MIN_PASSWORD = 8;

export const isValidEmail = (text: string) => EMAIL_RE.test(text.trim());

export function maskEmail(text: string): string {
  const address = text.trim();
  // Spreading the name below splits it by code points, so a first character made of two UTF-16
  // units stays whole.
  const [name = '', domain] = address.split('@');
  return domain ? `${[...name][0] ?? ''}***@${domain}` : address;
}

const MINI_APP = '/app-run?url=';
const SAFE_ROUTES = [
  /^\/shared-(?:file|chat)\?token=[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}$/i,
  /^\/web\/add\/u\/[\da-f-]{36}$/i,
];

/** `value` comes from links, so only known routes are accepted. */
export function safeReturnTo(value: unknown): string | undefined {
  if (typeof value !== 'string' || /[\r\n]/.test(value)) return undefined;
  const isSafe = value.startsWith(MINI_APP)
    ? isMiniApp(value.slice(MINI_APP.length))
    : SAFE_ROUTES.some((route) => route.test(value));
  return isSafe ? value : undefined;
}

function isMiniApp(encodedAddress: string): boolean {
  // "&" and "#" could add route parameters, such as a false title.
  if (/[&#]/.test(encodedAddress)) return false;
  // `decodeURIComponent` throws on malformed input such as "%", which counts as a refusal.
  try {
    return isMiniAppUrl(decodeURIComponent(encodedAddress));
  } catch {
    return false;
  }
}
