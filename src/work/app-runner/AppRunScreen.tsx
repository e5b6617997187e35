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
import { fillsScreen, wantedOrientation } from './runnerState';
import { shareGivenFile } from './shareGivenFile';
import { useLeaveRunner } from './useLeaveRunner';
import { useRunnerDisplay } from './useRunnerDisplay';

export function AppRunScreen() {
  const { url, title, appId } = useLocalSearchParams();
  const { user, initializing } = useAuth();
  const startUrl = normalizeInitialWebUrl(url);
  const userId = user?.id ?? null;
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
  const insets = useSafeAreaInsets();
  const isTyping = useKeyboardVisible();
  const leave = useLeaveRunner(isSignedIn);
  const page = useRef<LockedWebViewHandle>(null);

  const screen: RunnerScreen = {
    giveUp() {
      toast.show(t('appModeration.unavailable'), 'error');
      leave();
    },
    runAnother(address, instead) {
      const route = { pathname: '/app-run', params: { url: address } };
      if (instead) router.replace(asHref(route));
      else pushPage(route);
    },
    openExternally(address, instead) {
      openAddress(address).then(
        () => instead && leave(),
        () => instead && toast.show(t('common.loadFailed'), 'error'),
      );
    },
    showBrowser(app, reason) {
      pushPage({ pathname: '/browser', params: { app, reason } });
    },
    tellPage: (type) => page.current?.send({ type }),
    endFullscreenPart: () => page.current?.run('document.exitFullscreen(); true;'),
    shareFile(file) {
      const sharing = file ? shareGivenFile(file) : Promise.reject(new Error('The page gave no file'));
      sharing.catch(() => toast.show(t('chat.shareFailed'), 'error'));
    },
  };
  const newest = useRef(screen);
  newest.current = screen;
  const [runner] = useState(() => createAppRunner(startUrl, isSignedIn, () => newest.current));
  const state = runner.state.use();
  const { gate, load, isLoading, hasFailed, dashboard } = state;
  useEffect(() => {
    void runner.open();
    return runner.close;
  }, [runner]);
  useFocusEffect(useCallback(() => runner.noteReturn(), [runner]));

  const isFull = fillsScreen(state);
  const isInFront = useRunnerDisplay({
    isFull,
    orientation: wantedOrientation(state),
    leaveFullScreen: runner.leaveFullScreen,
  });
  useBackCloses(state.hasFullscreenPart && isInFront, runner.endFullscreenPart);
  const own = useOwnApp(runner, { givenId, isSignedIn, isInFront });
  const copy = useOwnerCopy();
  const edited = state.isEditing && own.canEdit ? own.app : null;
  useBackCloses(edited !== null && isInFront, () => runner.setEditing(false));
  const kind = t(`appModeration.${state.app.isMiniApp ? 'miniApp' : 'webPage'}`);
  const name = (dashboard && own.app?.title) || givenTitle || state.pageTitle || kind;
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
            startUrl !== '' && <RunnerTools {...{ runner, own, isSignedIn }} title={name} onLeave={leave} />
          }
        />
      )}
      <View style={[styles.fill, { paddingBottom: foot }]}>
        {gate && (
          <ShareViewerGate
            gate={gate.kind === 'password' ? { ...gate, title: gate.title || givenTitle || null } : gate}
            signedIn
            onUnlock={runner.unlock}
            onSignIn={leave}
            onRetry={runner.open}
            onBack={leave}
          />
        )}
        {load && !hasFailed && (
          <RunnerWebView
            key={load.at}
            ref={page}
            runner={runner}
            address={load.address}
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
