import type { AppRelease } from '@/api/endpoints/devices/appReleases';
import { isApiOrigin } from '@/api/origins/apiOrigins';
import type { BuildChannel } from '@/config';
import { parseUrl } from '@/lib/parseUrl';
import { apkUrl } from './apkAddress';
import { PACKAGE, STORE_APP_PAGE, type UpdateTarget } from './updateTarget';

const PLAY_ORIGIN = 'https://play.google.com';
const PLAY_PAGE = `${PLAY_ORIGIN}/store/apps/details?id=${PACKAGE}`;

/** Opened if the store's app isn't available. Addresses outside the store's site and our own are replaced. */
function playPage(address: string | null | undefined): string {
  const url = parseUrl(address ?? '');
  return url && (url.origin === PLAY_ORIGIN || isApiOrigin(url.origin)) ? url.href : PLAY_PAGE;
}

/** Returns the build that the user must install, or null if the installed one is new enough. */
export function requiredBuild(
  release: AppRelease,
  installed: number,
  channel: BuildChannel,
): UpdateTarget | null {
  const build = release[channel === 'sideload' ? 'android' : channel];
  const minCode = build?.minVersionCode ?? 0;
  const newestCode = build?.versionCode ?? 0;
  if (!installed || minCode <= 0) return null;

  const target = { version: build?.version ?? '', code: newestCode };
  if (channel === 'sideload') {
    const url = apkUrl(build?.url ?? '');
    return url && installed < Math.min(minCode, newestCode || minCode) ? { ...target, url } : null;
  }
  // The user can't update if the store has nothing newer.
  if (installed >= Math.min(minCode, newestCode)) return null;
  return channel === 'play'
    ? { ...target, store: 'play', url: playPage(build?.url) }
    : { ...target, store: 'cnstore', url: STORE_APP_PAGE };
}
