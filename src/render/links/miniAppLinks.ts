import { config } from '@/config';

const PAGE =
  /^\/api\/apps\/view\/[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}(?:\/|$)/i;

/** The page of a generated app on the product's own site, over a secure connection. */
function isMiniAppPage(address: string): boolean {
  try {
    const { protocol, host, pathname, username, password } = new URL(address);
    return (
      protocol === 'https:' &&
      host === new URL(config.webOrigin).host &&
      !username &&
      !password &&
      PAGE.test(pathname)
    );
  } catch {
    return false;
  }
}

export const miniAppRouteFromUrl = (address: string) =>
  isMiniAppPage(address) ? `/app-run?url=${encodeURIComponent(address)}` : null;
