/*
 * Shows a mini app or a web page together with its header, access gate, loading and failure views
 * and the owner's edit panel. `AppRunScreen` reads the route and waits until it is known who is
 * signed in; `Runner` then creates one runner object for that user and address. The runner holds
 * the state that the view is drawn from, and buttons call its functions. For navigation, notices
 * and messages to the page, the runner calls back into the functions of `screen`.
 */
import { router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/auth/AuthProvider';
import { useTranslation } from '@/i18n/translation';
import { textOf } from '@/lib/readers';
import { asHref, pushPage } from '@/navigation/openRoutes';
import { openAddress } from '@/platform/network/openAddress';
import type { LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { useBackCloses } from '@/platform/screen/layers';
import { ShareViewerGate } from '@/sharing/viewer/ShareViewerGate';
import { Spinner } from '@/ui/controls/Spinner';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { useToast } from '@/ui/notices/useToast';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { createAppRunner, type RunnerScreen } from './appRunner';
import { AppFullscreenExit } from './exit-button/AppFullscreenExit';
import { EditPanel } from './owner-tools/EditPanel';
import { useOwnerCopy } from './owner-tools/ownerCopy';
import { RunnerTools } from './owner-tools/RunnerTools';
import { useOwnApp } from './owner-tools/useOwnApp';
import { RunnerWebView } from './RunnerWebView';
import { normalizeInitialWebUrl } from './runnerAddresses';
import { fillsScreen, wantedOrientation } from './runnerState';
import { sharePageDownload } from './sharePageDownload';
import { useLeaveRunner } from './useLeaveRunner';
import { useRunnerDisplay } from './useRunnerDisplay';

/** Runs a mini app, or shows a web page. */
export function AppRunScreen() {
  const { url, title, appId } = useLocalSearchParams();
  const { user, initializing } = useAuth();
  const startUrl = normalizeInitialWebUrl(url);
  const userId = user?.id ?? null;
  // Without this wait, a runner would be made for a signed-out visitor and thrown away as soon as
  // the user is known.
  if (initializing) return null;
  // `Runner` uses its address and sign-in state only once to create its runner. The key therefore
  // builds a new one when the user or the address changes; a new title alone keeps the running
  // page.
  return (
    <Runner
      key={`${userId} ${startUrl}`}
      startUrl={startUrl}
      titleFromLink={textOf(title)}
      appIdFromLink={textOf(appId)}
      isSignedIn={userId !== null}
    />
  );
}

type RunnerProps = {
  startUrl: string;
  titleFromLink: string;
  appIdFromLink: string;
  isSignedIn: boolean;
};

function Runner({ startUrl, titleFromLink, appIdFromLink, isSignedIn }: RunnerProps) {
  const { t } = useTranslation();
  const { colors, scheme } = useTheme();
  const toast = useToast();
  const insets = useSafeAreaInsets();
  const isTyping = useKeyboardVisible();
  const leave = useLeaveRunner(isSignedIn);
  const webView = useRef<LockedWebViewHandle>(null);

  // What the runner can ask of this screen. The functions are made anew in each render, so they
  // use the current texts and the current `leave`.
  const screen: RunnerScreen = {
    giveUp() {
      toast.show(t('appModeration.unavailable'), 'error');
      leave();
    },
    // Replacing takes this screen out of the history, so going back skips it; pushing keeps it
    // underneath.
    openOtherApp(address, replacesRunner) {
      const route = { pathname: '/app-run', params: { url: address } };
      if (replacesRunner) router.replace(asHref(route));
      else pushPage(route);
    },
    // With `closesRunner`, the screen leaves only after the address was opened. If that fails, it
    // stays and shows an error. Without `closesRunner`, both outcomes pass silently.
    openExternally(address, closesRunner) {
      openAddress(address).then(
        () => closesRunner && leave(),
        () => closesRunner && toast.show(t('common.loadFailed'), 'error'),
      );
    },
    showBrowser(app, reason) {
      pushPage({ pathname: '/browser', params: { app, reason } });
    },
    // Does nothing while no web view is mounted, for example after a failed load.
    postToPage: (type) => webView.current?.send({ type }),
    exitPageFullscreen: () => webView.current?.run('document.exitFullscreen(); true;'),
    // A missing file is shown as the same failure as sharing that goes wrong.
    shareFile(file) {
      const showFailure = () => toast.show(t('chat.shareFailed'), 'error');
      if (file) sharePageDownload(file).catch(showFailure);
      else showFailure();
    },
  };
  // The runner is created once, but always calls the functions of the last render.
  const latestScreen = useRef(screen);
  // Set while rendering, so it is current before the effects below run and `open` can call back
  // into the screen.
  latestScreen.current = screen;
  const [runner] = useState(() => createAppRunner(startUrl, isSignedIn, () => latestScreen.current));
  const state = runner.state.use();
  const { gate, pageLoad, isLoading, hasFailed, dashboard } = state;
  useEffect(() => {
    // `close` is handed over as the cleanup and runs when the screen goes away. Here and below,
    // functions of the runner are passed on bare, so they must work without `this`.
    void runner.open();
    return runner.close;
  }, [runner]);
  // `useFocusEffect` runs again whenever it gets a new callback. Without `useCallback`, each
  // render of a focused screen would count as a new focus.
  useFocusEffect(useCallback(() => runner.handleScreenFocus(), [runner]));

  const isFull = fillsScreen(state);
  const isInFront = useRunnerDisplay({
    isFull,
    orientation: wantedOrientation(state),
    leaveFullScreen: runner.leaveFullScreen,
  });
  useBackCloses(state.hasFullscreenElement && isInFront, runner.exitPageFullscreen);
  const ownApp = useOwnApp(runner, { appIdFromLink, isSignedIn, isInFront });
  const copy = useOwnerCopy();
  // Both conditions are needed: if the right to edit goes away, the panel disappears even though
  // `isEditing` is still set.
  const editedApp = state.isEditing && ownApp.canEdit ? ownApp.app : null;
  // While the edit panel is open, going back closes the panel and leaves the app running.
  useBackCloses(editedApp !== null && isInFront, () => runner.setEditing(false));
  const kind = t(`appModeration.${state.app.isMiniApp ? 'miniApp' : 'webPage'}`);
  // Takes the first name that isn't empty. Outside the dashboard, with no title in the link and a
  // page titled 'Shop', the name is 'Shop'; until the page has a title, it is the general word for
  // a mini app or web page.
  const name = (dashboard && ownApp.app?.title) || titleFromLink || state.pageTitle || kind;
  // Only the header gets the addition for the dashboard; `RunnerTools` gets the plain name.
  const title = dashboard ? `${name} · ${ownApp.app?.admin_panel?.label || copy.admin}` : name;
  const safeAreaPadding = { paddingTop: insets.top, paddingLeft: insets.left, paddingRight: insets.right };
  // The bottom inset is left out when the page fills the screen, when the edit panel lies below
  // it, or when the keyboard covers that edge. With an inset of 34 and the keyboard open, the
  // padding is 0, so no empty strip shows above the keys.
  const paddingBottom = isFull || editedApp || isTyping ? 0 : insets.bottom;

  // Going full screen removes the header and the padding, but the `false` left in the header's
  // place keeps the view after it in position, so React doesn't mount the web view again and the
  // page keeps running. The web view is keyed by the start time of the load, so a new load gets a
  // new view even for the same address. The spinner lets touches through to the page. A password
  // gate without a title of its own shows the title from the link.
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }, !isFull && safeAreaPadding]}>
      <StatusBar style={scheme === 'dark' ? 'light' : 'dark'} hidden={isFull && isInFront} />
      {!isFull && (
        <ScreenHeader
          title={title}
          titleAlign="left"
          onBack={leave}
          right={
            startUrl !== '' && (
              <RunnerTools
                runner={runner}
                ownApp={ownApp}
                isSignedIn={isSignedIn}
                title={name}
                onLeave={leave}
              />
            )
          }
        />
      )}
      <View style={[styles.fill, { paddingBottom }]}>
        {gate && (
          <ShareViewerGate
            gate={gate.kind === 'password' ? { ...gate, title: gate.title || titleFromLink || null } : gate}
            signedIn={isSignedIn}
            onUnlock={runner.unlock}
            // Outside of the runner, people who are signed out are led to the login page.
            onSignIn={leave}
            onRetry={runner.open}
            onBack={leave}
          />
        )}
        {pageLoad && !hasFailed && (
          <RunnerWebView
            key={pageLoad.startedAt}
            ref={webView}
            runner={runner}
            address={pageLoad.address}
            isInFront={isInFront}
          />
        )}
        {hasFailed && (
          <View style={styles.notice}>
            <SettingsFeedback error={t('common.loadFailed')} onRetry={runner.open} />
          </View>
        )}
        {isLoading && (
          <View pointerEvents="none" style={[styles.waiting, { top: 32 + (isFull ? insets.top : 0) }]}>
            <Spinner color={colors.accent} />
          </View>
        )}
        {isFull && <AppFullscreenExit label={t('apps.exitFullscreen')} onPress={runner.leaveFullScreen} />}
      </View>
      {editedApp && (
        <EditPanel
          key={editedApp.id}
          app={editedApp}
          onSent={() => runner.setEditing(false)}
          onRestored={ownApp.refresh}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  notice: { paddingHorizontal: 16 },
  waiting: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
});
