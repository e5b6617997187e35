import { reloadAppAsync } from 'expo';
import { BackHandler } from 'react-native';

export function quitApp() {
  BackHandler.exitApp();
  // Since Android 12, `exitApp` only moves the app to the background, so the scripts are restarted, too.
  reloadAppAsync('Quit').catch(() => {});
}
