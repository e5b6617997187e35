import { reloadAppAsync } from 'expo';
import { BackHandler } from 'react-native';

/** Closes the app so that it starts afresh the next time. */
export function quitApp() {
  BackHandler.exitApp();
  // Since Android 12, `exitApp` only moves the app to the background, so the scripts are restarted, too.
  reloadAppAsync('Quit').catch(() => {});
}
