import { packagedBrowser } from '../scripts/browser';

/**
 * Journeys leave their pages so soon that optimizing the scripts, or reading them in another thread while they
 * arrive, takes longer than it saves.
 */
const UNOPTIMIZED = '--js-flags=--no-maglev,--no-turbofan,--no-script-streaming';

/**
 * Journeys use the packaged browser if they can, since it opens pages three times as fast. Jest's sandbox can't
 * load its package, only start it by its path.
 */
export default async function findBrowser() {
  const path = process.env.CHROMIUM_PATH ?? (await packagedBrowser());
  if (path) process.env.CHROMIUM_PATH = path;
  process.env.CHROMIUM_FLAG ??= UNOPTIMIZED;
}
