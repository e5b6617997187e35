import { isIncomingUrl } from '@/shell/incoming-files/arrivals';
import { noteIncoming, wasHandledBeforeReload } from '@/shell/incoming-files/handledBeforeReload';
import { launchAfterReload } from '@/update/carry-over/launchAfterReload';
import { redirectSystemPath } from './systemPaths';

/**
 * Where an address leads that the phone opens in the app. To a new version that took over, it names the last one once
 * more: the user has gone on since, and the launch leads back to their page.
 */
export async function openAddressOnce(opened: { path: string; initial: boolean }): Promise<string> {
  const route = redirectSystemPath(opened);
  // Shared files are noted where they are taken in. What opens no page may hold a code for signing in.
  if (isIncomingUrl(opened.path) || route === '' || route === '/') return route;
  noteIncoming(opened.path);
  const isOld = opened.initial && launchAfterReload() && (await wasHandledBeforeReload(opened.path));
  return isOld ? '/' : route;
}
