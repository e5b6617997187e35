import { startAgain } from './device';

/**
 * Restarts the app on the same device. Modules loaded before belong to the old process: load them again with
 * `require`.
 */
export function restartApp() {
  startAgain();
  if (typeof jest !== 'undefined') {
    jest.resetModules();
    return;
  }
  for (const file of Object.keys(require.cache)) {
    if (!file.includes('/node_modules/')) delete require.cache[file];
  }
}
