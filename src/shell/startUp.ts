import { configureNetInfo, configureQueryFocus } from '@/api/connection/networkTracking';
import { installMemoryWarningHandler } from '@/cache/memoryWarning';
import { IS_CN_STORE_BUILD } from '@/platform/buildChannel';
import { connectAccount } from './connectAccount';
import { connectUiKit } from './connectUiKit';
import { connectNotifications } from './notifications/connectNotifications';

/** What runs once when the script loads, before the first screen. */
export function startUp() {
  connectUiKit();
  connectNotifications();
  connectAccount();
  // The mainland store wants consent before anything is asked of the network: the privacy gate starts it there.
  if (!IS_CN_STORE_BUILD) configureNetInfo();
  configureQueryFocus();
  installMemoryWarningHandler();
}
