import { useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import type { ShouldStartLoadRequest } from 'react-native-webview/lib/WebViewTypes';
import { config } from '@/config';
import { untilInFront } from '@/platform/system/untilInFront';
import { type LockedWebViewProps, originOf, pageWithFrame } from './lockedWebPage';
import { useEndedWhileAway } from './useEndedWhileAway';

export type { LockedWebViewHandle, LockedWebViewProps } from './lockedWebPage';

/** Our patch of the library adds `isRedirect`. */
type Navigation = ShouldStartLoadRequest & { isRedirect?: boolean };

/**
 * The only component that shows web pages inside the app. A page has no capability that `rights` doesn't
 * grant.
 */
export function LockedWebView({
  ref,
  url,
  html,
  framed = false,
  storageProfile,
  scrollDisabled = false,
  sharesTouches = false,
  zoomDisabled = false,
  fixedTextSize = false,
  incognito = false,
  rights = {},
  startScript,
  mayOpen,
  onNavigate,
  onMessage,
  onStart,
  onLoad,
  onError,
  onEndedWhileAway,
  style,
}: LockedWebViewProps) {
  const view = useRef<WebView>(null);
  const hasStartedLoading = useRef(false);
  const [mountCount, setMountCount] = useState(0);
  const hasEndedWhileAway = useEndedWhileAway();

  const run = (script: string) => view.current?.injectJavaScript(script);
  useImperativeHandle(ref, () => ({
    run,
    send(message) {
      const origin = JSON.stringify(originOf(url));
      const data = JSON.stringify(message);
      run(
        `if (location.origin === ${origin}) window.dispatchEvent(new MessageEvent('message', { data: ${data} })); true;`,
      );
    },
  }));

  const remount = () => {
    hasStartedLoading.current = false;
    setMountCount((count) => count + 1);
  };
  const handleProcessGone = () => {
    // A call must not begin again by itself.
    if (!hasEndedWhileAway() || rights.cameraAndMicrophone) onError?.();
    // Behind other apps, requests may fail, and an access ticket would expire before the user returns.
    else void untilInFront().then(onEndedWhileAway ?? remount);
  };

  const page = framed ? pageWithFrame(url) : html;
  return (
    <WebView<{ profileName?: string }>
      // Remounts for each address, so that the back button can't lead to the previous page.
      key={`${mountCount} ${html ?? url}`}
      ref={view}
      source={page === undefined ? { uri: url } : { html: page, baseUrl: framed ? config.webOrigin : url }}
      containerStyle={style}
      style={{ backgroundColor: StyleSheet.flatten(style)?.backgroundColor ?? 'transparent' }}
      // With a narrower list, the library would open other addresses in the system's browser without asking
      // `mayOpen`.
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={(navigation: Navigation) => {
        const { url: address, isTopFrame, navigationType, isRedirect = false } = navigation;
        // Android no longer reports the tap once the tapped address redirects.
        const isAllowed = mayOpen(address, isTopFrame, navigationType === 'click' || isRedirect);
        // Without an error, the view would stay empty.
        if (!isAllowed && isRedirect && !hasStartedLoading.current) onError?.();
        return isAllowed;
      }}
      onLoadStart={() => {
        hasStartedLoading.current = true;
        onStart?.();
      }}
      onNavigationStateChange={({ url: address, title }) => onNavigate?.(address, title)}
      injectedJavaScriptBeforeContentLoaded={startScript}
      javaScriptCanOpenWindowsAutomatically={false}
      setSupportMultipleWindows={false}
      domStorageEnabled={rights.storage ?? false}
      cacheEnabled={!incognito && ((rights.storage || rights.cache) ?? false)}
      // Our patch of the library adds this prop: each profile has its own storage and cookies.
      profileName={incognito ? 'incognito' : storageProfile}
      thirdPartyCookiesEnabled={rights.cookiesOfOtherSites ?? false}
      sharedCookiesEnabled={false}
      saveFormDataDisabled
      allowFileAccess={(rights.localPictures ?? false) && url.startsWith('file:')}
      allowFileAccessFromFileURLs={false}
      allowUniversalAccessFromFileURLs={false}
      geolocationEnabled={false}
      mediaCapturePermissionGrantType={rights.cameraAndMicrophone ? 'grantIfSameHostElseDeny' : 'deny'}
      mixedContentMode="never"
      mediaPlaybackRequiresUserAction={!rights.autoplay}
      allowsFullscreenVideo={rights.fullscreen ?? false}
      allowsInlineMediaPlayback
      webviewDebuggingEnabled={false}
      overScrollMode="never"
      bounces={false}
      scrollEnabled={!scrollDisabled}
      setBuiltInZoomControls={!zoomDisabled}
      setDisplayZoomControls={false}
      scalesPageToFit={!zoomDisabled}
      textZoom={fixedTextSize ? 100 : undefined}
      incognito={incognito}
      // When true, Android's web view claims each touch and cancels the gestures of the views around it.
      nestedScrollEnabled={!sharesTouches}
      showsHorizontalScrollIndicator={false}
      showsVerticalScrollIndicator={false}
      onMessage={onMessage && (({ nativeEvent }) => onMessage(nativeEvent.data, originOf(nativeEvent.url)))}
      onLoad={() => onLoad?.()}
      onError={(event) => {
        // Suppresses the library's own error page.
        event.preventDefault();
        onError?.();
      }}
      onHttpError={({ nativeEvent }) => onError?.(nativeEvent.statusCode)}
      onRenderProcessGone={handleProcessGone}
    />
  );
}
