import { reloadAppAsync } from 'expo';
import { BackHandler } from 'react-native';

/** Closes the app, so that its next start is a fresh one. */
export function quitApp() {
  BackHandler.exitApp();
  // Since Android 12 the system only puts the app away: opened again, it would go on where it was.
  reloadAppAsync('Quit').catch(() => {});
}
