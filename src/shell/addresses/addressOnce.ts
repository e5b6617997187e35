import { isIncomingUrl } from '@/shell/incoming-files/arrivals';
import { noteIncoming, wasHandledBeforeReload } from '@/shell/incoming-files/handledBeforeReload';
import { launchAfterReload } from '@/update/carry-over/launchAfterReload';
import { redirectSystemPath } from './systemPaths';

/**
 * The route for an address that the system opens. After a restart into a new version, the system reports the
 * address of the last launch again: that one is ignored, because the user has moved on.
 */
export async function openAddressOnce(opened: { path: string; initial: boolean }): Promise<string> {
  const route = redirectSystemPath(opened);
  // Shared files are recorded when they are received. An address without a page may contain a sign-in code,
  // which isn't stored.
  if (isIncomingUrl(opened.path) || route === '' || route === '/') return route;
  noteIncoming(opened.path);
  const isOld = opened.initial && launchAfterReload() && (await wasHandledBeforeReload(opened.path));
  return isOld ? '/' : route;
}
