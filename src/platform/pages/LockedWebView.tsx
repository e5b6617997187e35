import { useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import { config } from '@/config';
import { useBackCloses } from '../screen/layers';
import { framePage, type LockedWebViewProps, originOf } from './lockedWebPage';

export type { LockedWebViewHandle, LockedWebViewProps } from './lockedWebPage';

/**
 * The only component that shows a web page inside the app. Every capability is off unless it is granted by a
 * prop.
 */
export function LockedWebView({
  ref,
  url,
  html,
  framed = false,
  storageProfile,
  still = false,
  sharesTouches = false,
  unzoomable = false,
  goesBack = false,
  rights = {},
  startScript,
  mayOpen,
  onNavigate,
  onMessage,
  onStart,
  onLoad,
  onError,
  style,
}: LockedWebViewProps) {
  const view = useRef<WebView>(null);
  const [canGoBack, setCanGoBack] = useState(false);
  useBackCloses(goesBack && canGoBack, () => view.current?.goBack());

  const run = (script: string) => view.current?.injectJavaScript(script);
  useImperativeHandle(ref, () => ({
    run,
    send(message) {
      const [origin, data] = [originOf(url), message].map((one) => JSON.stringify(one));
      run(
        `if (location.origin === ${origin}) window.dispatchEvent(new MessageEvent('message', { data: ${data} })); true;`,
      );
    },
  }));

  const page = framed ? framePage(url) : html;
  return (
    <WebView<{ profileName?: string }>
      // Remounted for each address, or its back button would lead to the previous one.
      key={html ?? url}
      ref={view}
      source={page === undefined ? { uri: url } : { html: page, baseUrl: framed ? config.webOrigin : url }}
      containerStyle={style}
      // Visible until the page has drawn its own background.
      style={{ backgroundColor: StyleSheet.flatten(style)?.backgroundColor ?? 'transparent' }}
      // With a narrower list, the library would open all other addresses in the system's browser without
      // calling the function below.
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={({ url: address, isTopFrame, navigationType }) =>
        mayOpen(address, isTopFrame, navigationType === 'click')
      }
      onLoadStart={() => onStart?.()}
      onNavigationStateChange={(place) => {
        setCanGoBack(place.canGoBack);
        onNavigate?.(place.url, place.title);
      }}
      injectedJavaScriptBeforeContentLoaded={startScript}
      javaScriptCanOpenWindowsAutomatically={false}
      setSupportMultipleWindows={false}
      domStorageEnabled={rights.storage ?? false}
      cacheEnabled={rights.storage ?? false}
      // Added by our patch of the library: each profile has its own storage and cookies.
      profileName={storageProfile}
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
      allowsInlineMediaPlayback
      webviewDebuggingEnabled={false}
      overScrollMode="never"
      bounces={false}
      scrollEnabled={!still}
      setBuiltInZoomControls={!unzoomable}
      setDisplayZoomControls={false}
      scalesPageToFit={!unzoomable}
      // If true, Android's web view would claim each touch and cancel all gestures around it.
      nestedScrollEnabled={!sharesTouches}
      showsHorizontalScrollIndicator={false}
      showsVerticalScrollIndicator={false}
      onMessage={onMessage && (({ nativeEvent }) => onMessage(nativeEvent.data, originOf(nativeEvent.url)))}
      onLoad={() => onLoad?.()}
      onError={(event) => {
        // Prevents the library's own error page.
        event.preventDefault();
        onError?.();
      }}
      onHttpError={({ nativeEvent }) => onError?.(nativeEvent.statusCode)}
      onRenderProcessGone={() => onError?.()}
    />
  );
}
