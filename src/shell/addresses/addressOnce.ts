import { isIncomingUrl } from '@/shell/incoming-files/arrivals';
import { rememberHandledUrl, wasHandledBeforeReload } from '@/shell/incoming-files/handledBeforeReload';
import { launchAfterReload } from '@/update/carry-over/launchAfterReload';
import { redirectSystemPath } from './systemPaths';

/**
 * Returns the route for an address from outside; `initial` is true for the one that launched the app. After a
 * restart into a new version, Android reports the address of the last launch again. That address is ignored,
 * because the user has moved on.
 */
export async function openAddressOnce(opened: { path: string; initial: boolean }): Promise<string> {
  const route = redirectSystemPath(opened);
  // `receiveIncoming` records shared files itself. An address without a page may contain a sign-in code,
  // which must not be stored.
  if (isIncomingUrl(opened.path) || route === '' || route === '/') return route;
  rememberHandledUrl(opened.path);
  const isRepeated = opened.initial && launchAfterReload() && (await wasHandledBeforeReload(opened.path));
  return isRepeated ? '/' : route;
}
