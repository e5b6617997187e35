import { findBrowser } from '../scripts/browser';

/** Once for all journeys, and outside of their sandboxes, which cannot load the packaged browser. */
export default async function passBrowserOn() {
  process.env.CHROMIUM_PATH = await findBrowser();
}
