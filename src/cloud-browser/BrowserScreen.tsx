/*
 * Shows the cloud browser in one of three modes, chosen by the link's parameters: the user's own,
 * one shared by a chat's owner, or a mini app's. Each mode has its own component around the same
 * session view, and they differ in where going back leads, whether a reply shows as running and
 * how taking control starts. Control is asked for through a count rather than a flag, so asking
 * again is a change that the view can notice. Only the user's own browser shows pending requests,
 * in a dock below the picture.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { ScreenFrame } from '@/computers/device-screen/ScreenFrame';
import { useChatNeedsUser } from '@/computers/in-chat/useChatNeedsUser';
import { useViewerVisible } from '@/computers/live-frame/useViewerVisible';
import { RemotePage } from '@/computers/page-chrome/RemotePage';
import { useComputerRotation } from '@/computers/remote-picture/remoteRotation';
import { NotShared } from '@/computers/shared/NotShared';
import { isNoLongerShared, useSharedComputers, useSharedTitle } from '@/computers/shared/sharedComputers';
import { useTranslation } from '@/i18n/translation';
import { asHref, openAppSection } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { useShowChat } from '@/navigation/useShowChat';
import { miniAppAddress } from '@/render/links/miniAppLinks';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type BrowserMode, readBrowserMode } from './browserMode';
import { RequestDock } from './RequestDock';
import type { OnAnswered } from './sign-in/useCardAnswer';
import { useIsReplyRunning } from './useIsReplyRunning';
import { usePendingRequest } from './usePendingRequest';
import { BrowserSessionView } from './viewer/BrowserSessionView';

/**
 * While the page is visible, the end of sharing is noticed after about this time.
 */
const POLL_MS = 5000;

/**
 * Picks the member of the union with this kind, so each component's props are just the fields of
 * its mode.
 */
type ModeOf<Kind> = Extract<BrowserMode, { kind: Kind }>;

export function BrowserScreen() {
  const params = useLocalSearchParams();
  const mode = readBrowserMode(params);
  // Only the exact text "1" counts. A mini app's browser ignores it.
  const takeOverAtOnce = params.takeover === '1';
  return (
    <SignedInPage>
      {({ id }) => {
        if (mode.kind === 'app') return <AppBrowser {...mode} />;
        if (mode.kind === 'shared') return <SharedBrowser {...mode} takeOverAtOnce={takeOverAtOnce} />;
        // The key remounts the page when another user signs in, so the count of takeovers doesn't
        // carry over to them.
        return <OwnBrowser key={id} {...mode} userId={id} takeOverAtOnce={takeOverAtOnce} />;
      }}
    </SignedInPage>
  );
}

type OwnBrowserProps = ModeOf<'own'> & { userId: string; takeOverAtOnce: boolean };

function OwnBrowser({ chat, replyChat, userId, takeOverAtOnce }: OwnBrowserProps) {
  const { t } = useTranslation();
  const leave = useGoBackOr(() => openAppSection('/(tabs)/computer'));
  const { request, markAnswered } = usePendingRequest(userId);
  /** How often the user has asked to take control. */
  const [takeOvers, setTakeOvers] = useState(takeOverAtOnce ? 1 : 0);
  const isReplyRunning = useIsReplyRunning(replyChat);
  useComputerRotation();
  // Each answer marks the request, but only "manual" also raises the count: from 0 to 1, or from 1
  // to 2 if the link had already asked for control.
  const handleAnswered: OnAnswered = (requestId, status) => {
    markAnswered(requestId, status);
    if (status === 'manual') setTakeOvers(takeOvers + 1);
  };
  // A pending request hides the running state, suspends the view's keyboard and mounts the dock,
  // whose key gives the next request a fresh form. A request without a chat id counts as coming
  // from another chat, because a missing id never equals the text in `chat`.
  return (
    <RemotePage>
      <BrowserSessionView
        chat={chat}
        title={t('computer.cloudComputer')}
        running={isReplyRunning && !request}
        asksInChat={useChatNeedsUser(chat)}
        keyboardSuspended={request !== null}
        takeOvers={takeOvers}
        onBack={leave}
        onShowChat={useShowChat(chat)}
      />
      {request && (
        <RequestDock
          key={request.request_id}
          request={request}
          isFromOtherChat={request.conversation_id !== chat}
          onAnswered={handleAnswered}
        />
      )}
    </RemotePage>
  );
}

/**
 * The reply, the title and the sharing state are all read for `replyChat`; `chat` only tells the
 * view which browser to show.
 */
function SharedBrowser({
  chat,
  app,
  replyChat,
  takeOverAtOnce,
}: ModeOf<'shared'> & { takeOverAtOnce: boolean }) {
  const { t } = useTranslation();
  useComputerRotation();
  const showChat = useShowChat(replyChat);
  const leave = useGoBackOr(showChat);
  const isReplyRunning = useIsReplyRunning(replyChat);
  const { data, error } = useSharedComputers(replyChat, {
    enabled: useViewerVisible(),
    refetchInterval: POLL_MS,
  });
  const title = useSharedTitle(replyChat, t('computer.cloudComputer'));
  // Other errors don't close the browser by themselves, so one failed poll doesn't interrupt the
  // user. Loaded data without a cloud computer counts as not shared.
  if (isNoLongerShared(error) || (data && !data.cloud)) {
    return (
      <ScreenFrame title={title} onBack={leave}>
        {() => <NotShared />}
      </ScreenFrame>
    );
  }
  // The count stays at the link's 1 or 0, since this mode has no request card that could raise it.
  return (
    <RemotePage>
      <BrowserSessionView
        chat={chat}
        app={app}
        title={title}
        running={isReplyRunning}
        keyboardSuspended={false}
        takeOvers={takeOverAtOnce ? 1 : 0}
        onBack={leave}
        onShowChat={showChat}
      />
    </RemotePage>
  );
}

/**
 * There is no chat to return to here, so the button, going back and showing the chat all leave in
 * the same way.
 */
function AppBrowser({ app, reason }: ModeOf<'app'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  // Replacing the route keeps this page from staying in the history behind the mini app.
  const leave = useGoBackOr(() =>
    router.replace(asHref({ pathname: '/app-run', params: { url: miniAppAddress(app) } })),
  );
  return (
    <RemotePage background={colors.bg}>
      <View style={[styles.reason, { borderBottomColor: colors.border }]}>
        <Text numberOfLines={2} style={[styles.reasonText, { color: colors.textDim }]}>
          {reason || t('browser.appHint')}
        </Text>
        <Touchable
          onPress={leave}
          style={({ pressed }) => [styles.done, { backgroundColor: colors.ink }, pressed && styles.pressed]}
        >
          <Text style={[styles.doneLabel, { color: colors.onInk }]}>{t('browser.appDone')}</Text>
        </Touchable>
      </View>
      <BrowserSessionView
        app={app}
        running={false}
        keyboardSuspended={false}
        takeOvers={0}
        onBack={leave}
        onShowChat={leave}
      />
    </RemotePage>
  );
}

const styles = StyleSheet.create({
  reason: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    paddingVertical: space.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  reasonText: { flex: 1, fontSize: 14, lineHeight: 20 },
  done: {
    minHeight: 44,
    justifyContent: 'center',
    borderRadius: radius.md,
    paddingHorizontal: space.lg,
  },
  pressed: { opacity: 0.7 },
  doneLabel: { fontSize: 16, fontWeight: '600' },
});
