import { runnerRouteFromUrl } from '@/render/links/miniAppLinks';

export const EMAIL_RE = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
export const MIN_PASSWORD = 8;

export const isValidEmail = (text: string) => EMAIL_RE.test(text.trim());

/** Turns "anna@example.com" into "a***@example.com". */
export function maskEmail(text: string): string {
  const address = text.trim();
  const [name = '', domain] = address.split('@');
  return domain ? `${[...name][0] ?? ''}***@${domain}` : address;
}

const MINI_APP = '/app-run?url=';
const SAFE_ROUTES = [
  /^\/shared-(?:file|chat)\?token=[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}$/i,
  /^\/web\/add\/u\/[\da-f-]{36}$/i,
];

/** The page to open after signing in. The value comes from links, so only known routes are accepted. */
export function safeReturnTo(value: unknown): string | undefined {
  if (typeof value !== 'string' || /[\r\n]/.test(value)) return undefined;
  const isSafe = value.startsWith(MINI_APP)
    ? isMiniApp(value.slice(MINI_APP.length))
    : SAFE_ROUTES.some((route) => route.test(value));
  return isSafe ? value : undefined;
}

function isMiniApp(encodedAddress: string): boolean {
  // "&" and "#" would add further route parameters, e.g. a false title or another address.
  if (/[&#]/.test(encodedAddress)) return false;
  try {
    return runnerRouteFromUrl(decodeURIComponent(encodedAddress)) !== null;
  } catch {
    return false;
  }
}
