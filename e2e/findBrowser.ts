import { packagedBrowser } from '../scripts/browser';

/**
 * Journeys use the packaged browser if they can, since it opens pages three times as fast. Jest's sandbox can't
 * load its package, only start it by its path.
 */
export default async function findBrowser() {
  const path = process.env.CHROMIUM_PATH ?? (await packagedBrowser());
  if (path) process.env.CHROMIUM_PATH = path;
}
