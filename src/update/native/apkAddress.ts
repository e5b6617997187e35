import { apiBaseUrl, CN_APP_ORIGIN, HAS_SEVERAL_ORIGINS } from '@/api/origins/apiOrigins';
import { config } from '@/config';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { parseUrl } from '@/lib/parseUrl';

/** Smaller files can't be a complete app. */
export const MIN_APK_BYTES = 1_000_000;
const SIZE_TIMEOUT_MS = 6000;
const PUBLISHED_PATH = '/downloads/duriv-android.apk';

/** Users of the mainland site get the published build from that site. Other addresses stay as they are. */
export function apkUrl(address: string): string {
  const url = parseUrl(address);
  if (!url) return address;
  const isPublished = url.origin === new URL(config.webOrigin).origin && url.pathname === PUBLISHED_PATH;
  if (!isPublished || !HAS_SEVERAL_ORIGINS || apiBaseUrl() !== CN_APP_ORIGIN) return url.href;
  return CN_APP_ORIGIN + url.pathname + url.search;
}

/** Returns a size such as "54 MB", or "" if the server reports no plausible one. */
export async function apkSize(address: string): Promise<string> {
  const { signal, cleanup } = createAbortScope(null, SIZE_TIMEOUT_MS);
  try {
    const answer = await untilAborted(fetch(address, { method: 'HEAD', signal }), signal);
    const bytes = answer.ok ? Number(answer.headers.get('content-length')) : 0;
    return bytes >= MIN_APK_BYTES ? `${Math.round(bytes / 1_048_576)} MB` : '';
  } catch {
    return '';
  } finally {
    cleanup();
  }
}
