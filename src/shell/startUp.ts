import { configureNetInfo, configureQueryFocus } from '@/api/connection/networkTracking';
import { installMemoryWarningHandler, onMemoryShort } from '@/cache/memoryWarning';
import { trimChatCachesForMemory } from '@/conversations/transcript/recentChatCaches';
import { IS_CN_STORE_BUILD } from '@/platform/buildChannel';
import { notifications } from '@/platform/notifications';
import { connectAccount } from './connectAccount';
import { connectUiKit } from './connectUiKit';
import { handleNotification } from './notifications/notificationRules';

/** What runs once when the script loads, before the first screen. */
export function startUp() {
  connectUiKit();
  connectAccount();
  notifications.setDisplayRule(handleNotification);
  // The mainland store wants consent before anything is asked of the network: the privacy gate starts it there.
  if (!IS_CN_STORE_BUILD) configureNetInfo();
  configureQueryFocus();
  installMemoryWarningHandler();
  onMemoryShort(trimChatCachesForMemory);
}
