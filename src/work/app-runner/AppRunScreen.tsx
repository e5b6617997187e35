import { useFocusEffect, useLocalSearchParams, useRouter } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/auth/AuthProvider';
import { saveGivenFile } from '@/files/saving/saveGivenFile';
import { SHARED_THINGS } from '@/files/sharedThings';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { textOf } from '@/lib/readers';
import { asHref } from '@/navigation/openRoutes';
import { openAddress } from '@/platform/network/openAddress';
import type { LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { useBackCloses } from '@/platform/screen/layers';
import { ShareViewerGate } from '@/sharing/viewer/ShareViewerGate';
import { Spinner } from '@/ui/controls/Spinner';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useToast } from '@/ui/toast/ToastProvider';
import { createAppRunner, type RunnerScreen } from './appRunner';
import { AppFullscreenExit } from './exit-button/AppFullscreenExit';
import { EditPanel } from './owner-tools/EditPanel';
import { useOwnerCopy } from './owner-tools/ownerCopy';
import { RunnerTools } from './owner-tools/RunnerTools';
import { useOwnApp } from './owner-tools/useOwnApp';
import { RunnerWebView } from './RunnerWebView';
import { normalizeInitialWebUrl } from './runnerAddresses';
import {
  fillsScreen,
  runnerGate,
  runnerHeading,
  runnerSign,
  runnerTitle,
  wantedOrientation,
} from './runnerState';
import { useLeaveRunner } from './useLeaveRunner';
import { useRunnerDisplay } from './useRunnerDisplay';

const ASKS_AGAIN_MS = 4000;

/** Runs a small app, its site, or a page of the web. */
export function AppRunScreen() {
  const { url, title, appId } = useLocalSearchParams();
  const { user, initializing } = useAuth();
  const startUrl = normalizeInitialWebUrl(url);
  const userId = user?.id ?? null;
  // Whose app it is decides what is shown of it: nothing begins before that is known.
  if (initializing) return null;
  return (
    <Runner
      key={`${userId} ${startUrl}`}
      startUrl={startUrl}
      givenTitle={textOf(title)}
      givenId={textOf(appId)}
      isSignedIn={userId !== null}
    />
  );
}

type RunnerProps = {
  startUrl: string;
  givenTitle: string;
  givenId: string;
  isSignedIn: boolean;
};

function Runner({ startUrl, givenTitle, givenId, isSignedIn }: RunnerProps) {
  const { t } = useTranslation();
  const { colors, scheme } = useTheme();
  const toast = useToast();
  const router = useRouter();
  const insets = useSafeAreaInsets();
  const isTyping = useKeyboardVisible();
  const leave = useLeaveRunner(isSignedIn);
  const page = useRef<LockedWebViewHandle>(null);

  const shared = useCopy(SHARED_THINGS);
  const kindNow = () => {
    const { app, isOwned } = runner.state.get();
    return app.isMiniApp && !isOwned
      ? shared.app
      : t(`appModeration.${app.isMiniApp ? 'miniApp' : 'webPage'}`);
  };
  const sign = () => runnerSign(runner.state.get(), givenTitle, kindNow());
  const screen: RunnerScreen = {
    giveUp() {
      toast.show(t('appModeration.unavailable'), 'error');
      leave();
    },
    runAnother: (address) => router.push(asHref({ pathname: '/app-run', params: { url: address } })),
    handOn(address, instead) {
      openAddress(address).then(
        () => instead && leave(),
        () => instead && toast.show(t('common.loadFailed'), 'error'),
      );
    },
    showBrowser(app, reason) {
      router.push(asHref({ pathname: '/browser', params: { app, reason } }));
    },
    tellPage: (type) => page.current?.tell({ type }),
    saveFile(file, asksFirst) {
      return saveGivenFile(file, asksFirst ? sign() : null).catch(() => {
        toast.show(t('common.saveFailed'), 'error');
        return false;
      });
    },
  };
  const newest = useRef(screen);
  newest.current = screen;
  const [runner] = useState(() => createAppRunner(startUrl, isSignedIn, () => newest.current));
  const state = runner.state.use();
  const { access, load, isLoading, hasFailed, dashboard } = state;
  useEffect(() => {
    void runner.open();
    return runner.close;
  }, [runner]);
  useFocusEffect(useCallback(() => runner.noteReturn(), [runner]));

  const gate = runnerGate(state, { isSignedIn, givenTitle });
  const isFull = fillsScreen(state);
  const isInFront = useRunnerDisplay({
    isFull,
    orientation: wantedOrientation(state),
    leaveFullScreen: runner.leaveFullScreen,
  });
  const isUnanswered = isInFront && access.status === 'unknown';
  useEffect(() => {
    if (!isUnanswered) return;
    const timer = setInterval(runner.askAgain, ASKS_AGAIN_MS);
    return () => clearInterval(timer);
  }, [runner, isUnanswered]);
  const own = useOwnApp(runner, { givenId, isSignedIn, isInFront });
  const copy = useOwnerCopy();
  const edited = state.isEditing && own.canEdit ? own.app : null;
  useBackCloses(edited !== null && isInFront, () => runner.setEditing(false));
  const kind = kindNow();
  const name = runnerHeading(state, (dashboard && own.app?.title) || givenTitle, kind);
  const title = dashboard ? `${name} · ${own.app?.admin_panel?.label || copy.admin}` : name;
  const edges = { paddingTop: insets.top, paddingLeft: insets.left, paddingRight: insets.right };
  const foot = isFull || edited || isTyping ? 0 : insets.bottom;

  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }, !isFull && edges]}>
      <StatusBar style={scheme === 'dark' ? 'light' : 'dark'} hidden={isFull && isInFront} />
      {!isFull && (
        <ScreenHeader
          title={title}
          titleAlign="left"
          onBack={leave}
          right={
            startUrl !== '' && (
              <RunnerTools
                {...{ runner, own, isSignedIn }}
                title={runnerTitle(state, givenTitle) || kind}
                onLeave={leave}
              />
            )
          }
        />
      )}
      <View style={[styles.fill, { paddingBottom: foot }]}>
        {gate && (
          <ShareViewerGate
            gate={gate}
            signedIn={isSignedIn}
            onUnlock={runner.unlock}
            onSignIn={() =>
              router.push(asHref({ pathname: '/login', params: { returnTo: runner.ownRoute } }))
            }
            onRetry={runner.retry}
            onBack={leave}
          />
        )}
        {access.status === 'open' && load && !hasFailed && (
          <RunnerWebView
            key={load.at}
            ref={page}
            runner={runner}
            address={load.address}
            sign={sign()}
            isInFront={isInFront}
          />
        )}
        {!gate && (access.status === 'unknown' || hasFailed) && (
          <View style={styles.notice}>
            <SettingsFeedback error={t('common.loadFailed')} retrying={isLoading} onRetry={runner.retry} />
          </View>
        )}
        {isLoading && access.status !== 'unknown' && (
          <View pointerEvents="none" style={[styles.waiting, { top: 32 + (isFull ? insets.top : 0) }]}>
            <Spinner color={colors.accent} />
          </View>
        )}
        {isFull && (
          <AppFullscreenExit
            label={t('apps.exitFullscreen')}
            // A stranger's page could else pass for one of ours.
            sign={state.isOwned ? null : sign()}
            onPress={runner.leaveFullScreen}
          />
        )}
      </View>
      {edited && (
        <EditPanel
          key={edited.id}
          app={edited}
          onSent={() => runner.setEditing(false)}
          onRestored={own.refresh}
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
