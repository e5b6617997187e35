/*
 * Shows a video call as a web page in a locked web view. The page is loaded only if the key in the
 * route belongs to a call that was started in the app; otherwise the screen closes at once. The
 * page reports its end and its errors by messages, while going back first asks the page to end the
 * call and sets a timer in case it doesn't. All these ways out meet in `close`, which acts once.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/auth/SignedInPage';
import { useCopy } from '@/i18n/useCopy';
import { parseUrl } from '@/lib/parseUrl';
import { encodeUriPart } from '@/lib/uriPart';
import { asHref } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { LockedWebView, type LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useBackCloses } from '@/platform/screen/layers';
import { Spinner } from '@/ui/controls/Spinner';
import { useToast } from '@/ui/notices/useToast';
import { VIDEO_COPY } from '../avatars/videoCopy';
import { forgetCall, wasStartedInApp } from './openVideoCall';
import { END_MESSAGE, isVideoCallPage, readPageMessage, videoCallUrl } from './videoCallPage';

const RIGHTS = { storage: true, autoplay: true, cameraAndMicrophone: true };
/** If the page doesn't end the call within this time, the screen closes anyway. */
const END_TIMEOUT_MS = 1500;
const BACKDROP = '#0d0d0f';

export function VideoCallScreen() {
  // Missing parameters become '', and an empty conversation id never counts as a started call.
  const { conversationId = '', key = '' } = useLocalSearchParams<{ conversationId?: string; key?: string }>();
  // The key joins the user and the call, so a change of either builds a new `VideoCall` with its
  // own address, timer and closing flag.
  return (
    <SignedInPage>
      {({ id }) => <VideoCall key={`${id} ${key}`} conversationId={conversationId} callKey={key} />}
    </SignedInPage>
  );
}

type VideoCallProps = { conversationId: string; callKey: string };

function VideoCall({ conversationId, callKey }: VideoCallProps) {
  const copy = useCopy(VIDEO_COPY);
  const toast = useToast();
  const insets = useSafeAreaInsets();
  const page = useRef<LockedWebViewHandle>(null);
  // Worked out once, because the address contains the access token: a new token in a later render
  // would change the address in the middle of a call.
  const [url] = useState(() =>
    wasStartedInApp(callKey, conversationId) ? videoCallUrl(conversationId) : null,
  );
  const [isLoaded, setLoaded] = useState(false);
  // A ref and not state, because the timer and a message can both call `close` before the next
  // render.
  const isClosing = useRef(false);
  const endTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useKeepAwakeWhile(true);

  const leave = useGoBackOr(() =>
    router.replace(asHref(conversationId ? `/chat/${encodeUriPart(conversationId)}` : '/')),
  );

  function close() {
    // The page may say 'ended' just after the timer has fired; without this check the screen would
    // go back twice.
    if (isClosing.current) return;
    isClosing.current = true;
    clearTimeout(endTimer.current);
    leave();
  }
  function fail() {
    // A page that fails while the screen is closing shows no error, as the user is already
    // leaving.
    if (!isClosing.current) toast.show(copy.callFailed, 'error');
    close();
  }
  function askToEnd() {
    page.current?.send(END_MESSAGE);
    // Going back again repeats the message but keeps the first timer, so the screen closes at most
    // 1500 ms after the first request.
    endTimer.current ??= setTimeout(close, END_TIMEOUT_MS);
  }
  function handleMessage(data: string, origin: string) {
    // A message counts only if it comes from the origin of the call page. Others are treated like
    // unreadable ones and ignored.
    const message = url && origin === parseUrl(url)?.origin ? readPageMessage(data) : undefined;
    if (message?.type === 'ended') close();
    // An error that the page reports is shown, but doesn't close the screen; that takes an 'ended'
    // message or the user.
    if (message?.type !== 'error') return;
    // A message of only spaces becomes '' by `trim`, so the general text for a failed call is
    // shown instead.
    const text = message.code === 'mic_blocked' ? copy.micBlocked : message.message?.trim();
    toast.show(text || copy.callFailed, 'error');
  }

  useBackCloses(url !== null, askToEnd);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once; closes the page if the call was not started in the app
  useEffect(() => {
    if (!url) close();
    return () => {
      clearTimeout(endTimer.current);
      // From here on the key is unknown, so opening the same route again closes at once instead of
      // joining the call.
      forgetCall(callKey);
    };
  }, []);

  const padding = {
    paddingTop: insets.top,
    paddingRight: insets.right,
    paddingBottom: insets.bottom,
    paddingLeft: insets.left,
  };
  return (
    <View style={[styles.screen, padding]}>
      <StatusBar style="light" />
      {url && (
        <LockedWebView
          ref={page}
          url={url}
          rights={RIGHTS}
          scrollDisabled
          zoomDisabled
          mayOpen={(address, isTopFrame) => isTopFrame && isVideoCallPage(address)}
          onMessage={handleMessage}
          onLoad={() => setLoaded(true)}
          onError={fail}
          style={styles.page}
        />
      )}
      {!isLoaded && (
        <View accessible accessibilityLabel={copy.videoCall} style={styles.cover} pointerEvents="none">
          <Spinner size="large" color="#fff" />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: BACKDROP },
  page: { flex: 1, backgroundColor: BACKDROP },
  cover: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
