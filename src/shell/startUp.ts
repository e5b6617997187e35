/*
 * Wires the app together at launch by starting watchers and handing functions to modules that call
 * them later. `startUp` does the local part and ends without waiting for its background work. It
 * also calls `goOnline`, except in builds for the mainland store, where that step is left to a
 * later call.
 */
import { configureNetInfo, configureQueryFocus } from '@/api/connection/networkTracking';
import { clearIncognitoMedia } from '@/cache/media/mediaFolder';
import { installMemoryWarningHandler, onMemoryShort } from '@/cache/memoryWarning';
import { requestImproveApp } from '@/chat/requests/appRequests';
import { followBrowserUse } from '@/cloud-browser/browserSeen';
import { followBrowserLogins } from '@/cloud-browser/sign-in/loginNotes';
import { restoreComposerDrafts } from '@/composer/drafts/composerDrafts';
import { followComputerUse } from '@/computers/in-chat/computerUseStore';
import { followLocalTools } from '@/conversations/approvals/pendingApprovals';
import { trimChatCachesForMemory } from '@/conversations/transcript/recentChatCaches';
import { getUiLanguage, watchForNewDay } from '@/i18n/translation';
import { handleNotification } from '@/notifications/notificationRules';
import { finishEarlierSignOut } from '@/notifications/pushRegistration';
import { followBrowserHistory } from '@/platform/screen/layers';
import { IS_CN_STORE_BUILD } from '@/platform/system/buildChannel';
import { startCrashReports } from '@/platform/system/crashReports';
import { notifications } from '@/platform/system/notifications';
import { surviveUncaughtErrors } from '@/platform/system/uncaughtErrors';
import { connectAppImprovement } from '@/render/cards/improveApp';
import { goodReplyRated } from '@/render/steps/reply-actions/replyRatings';
import { noteGoodReply } from '@/settings/storeReview';
import { gate } from '@/update/gate/gateState';
import { connectAccount } from './connectAccount';
import { connectAppUpdate } from './connectAppUpdate';
import { connectUiKit } from './connectUiKit';

/**
 * Starts whatever sends requests by itself. In builds for the mainland store, the privacy gate calls this once
 * the user has agreed.
 */
export function goOnline() {
  startCrashReports();
  finishEarlierSignOut();
  configureNetInfo();
}

export function startUp() {
  // Passed as a function, so that each call reads the current state of the gate and not its state
  // at launch.
  surviveUncaughtErrors(() => gate.get().hasLaunched);
  followBrowserHistory();
  watchForNewDay();
  connectUiKit();
  connectAccount();
  connectAppUpdate();
  followComputerUse();
  followBrowserLogins();
  followBrowserUse();
  followLocalTools();
  // The language is looked up for each request, so a change made after the launch counts.
  connectAppImprovement((app) => void requestImproveApp(app, getUiLanguage()));
  goodReplyRated.subscribe(() => void noteGoodReply());
  notifications.setDisplayRule(handleNotification);
  // Anything new that sends requests by itself belongs in `goOnline`. Placed directly in
  // `startUp`, it would run in store builds before the user has agreed.
  if (!IS_CN_STORE_BUILD) goOnline();
  configureQueryFocus();
  // Neither this nor the next call is awaited, so code after `startUp` cannot rely on restored
  // drafts or a cleared folder.
  void restoreComposerDrafts();
  void clearIncognitoMedia();
  installMemoryWarningHandler();
  onMemoryShort(trimChatCachesForMemory);
}
