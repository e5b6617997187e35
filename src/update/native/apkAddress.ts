import { apiBaseUrl, CN_APP_ORIGIN, isApiOrigin, SEVERAL_ORIGINS } from '@/api/origins/apiOrigins';
import { config } from '@/config';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { parseUrl } from '@/lib/parseUrl';

/** A smaller file is no app. */
export const LEAST_APK_BYTES = 1_000_000;
const SIZE_MS = 6000;
const PUBLISHED_PATH = '/downloads/duriv-android.apk';

/**
 * From where a build may be fetched: only from sites of ours, named with the way in which they are reached. On the
 * mainland the published one comes from there. Null for any other address.
 */
export function apkUrl(address: string | null | undefined): string | null {
  const url = parseUrl(address ?? '');
  if (!url || !isApiOrigin(url.origin)) return null;
  const isPublished = url.origin === new URL(config.webOrigin).origin && url.pathname === PUBLISHED_PATH;
  if (!isPublished || !SEVERAL_ORIGINS || apiBaseUrl() !== CN_APP_ORIGIN) return url.href;
  return CN_APP_ORIGIN + url.pathname + url.search;
}

/** The size as people read it, "" when nobody tells a likely one. */
export async function apkSize(address: string): Promise<string> {
  const { signal, cleanup } = createAbortScope(null, SIZE_MS);
  try {
    const answer = await untilAborted(fetch(address, { method: 'HEAD', signal }), signal);
    const bytes = answer.ok ? Number(answer.headers.get('content-length')) : 0;
    return bytes >= LEAST_APK_BYTES ? `${Math.round(bytes / 1_048_576)} MB` : '';
  } catch {
    return '';
  } finally {
    cleanup();
  }
}
