/*
 * Builds the look of the restart from the slide on screen, or from the page color if there is
 * none. `reloadIntoUpdate` uses the same look for the cover inside the app and for the restart
 * itself.
 */
import { screenSize } from '@/platform/screen/screenSize';
import type { ReloadLook } from '@/platform/system/bundleUpdater';
import { gate } from '../gate/gateState';
import { posterContained, reloadPoster } from '../showcase/shownPoster';

export const plainReloadScreen = (): ReloadLook => ({
  color: gate.get().pageColor,
  image: null,
  fit: 'cover',
  fades: false,
});

/** What Android shows during the restart: the last poster. */
export async function reloadScreenOptions(): Promise<ReloadLook> {
  const poster = await reloadPoster().catch(() => null);
  if (!poster) return plainReloadScreen();
  const { width, height } = screenSize.window();
  const fit = posterContained(width, height) ? 'contain' : 'cover';
  // A slide whose picture isn't ready still gives its background color.
  return { color: poster.bg, image: poster.image ?? null, fit, fades: true };
}
