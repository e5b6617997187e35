import { useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import { config } from '@/config';
import { useBackCloses } from '../screen/layers';
import { framePage, type LockedWebViewProps, originOf } from './lockedWebPage';

export type { LockedWebViewHandle, LockedWebViewProps } from './lockedWebPage';

/** The only web page inside the app: everything is off that it is not given. */
export function LockedWebView({
  ref,
  url,
  html,
  framed = false,
  keptApartAs,
  still = false,
  sharesTouches = false,
  unzoomable = false,
  goesBack = false,
  rights = {},
  startScript,
  mayOpen,
  onPlace,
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
      // With another address the library would keep the history of the one before.
      key={html ?? url}
      ref={view}
      source={page === undefined ? { uri: url } : { html: page, baseUrl: framed ? config.webOrigin : url }}
      containerStyle={style}
      // Seen until the page has drawn its own.
      style={{ backgroundColor: StyleSheet.flatten(style)?.backgroundColor ?? 'transparent' }}
      // With a shorter list the library would hand every other address to the system, without asking.
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={({ url: address, isTopFrame, navigationType }) =>
        mayOpen(address, isTopFrame, navigationType === 'click')
      }
      onLoadStart={() => onStart?.()}
      onNavigationStateChange={(place) => {
        setCanGoBack(place.canGoBack);
        onPlace?.(place.url, place.title);
      }}
      injectedJavaScriptBeforeContentLoaded={startScript}
      javaScriptCanOpenWindowsAutomatically={false}
      setSupportMultipleWindows={false}
      domStorageEnabled={rights.storage ?? false}
      cacheEnabled={rights.storage ?? false}
      // Of our patch: storage and cookies lie apart from those of other profiles.
      profileName={keptApartAs}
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
      // Android's page takes each touch for itself alone, and ends all gestures around it.
      nestedScrollEnabled={!sharesTouches}
      showsHorizontalScrollIndicator={false}
      showsVerticalScrollIndicator={false}
      onMessage={onMessage && (({ nativeEvent }) => onMessage(nativeEvent.data, originOf(nativeEvent.url)))}
      onLoad={() => onLoad?.()}
      onError={(event) => {
        // Keeps the library's own error page away.
        event.preventDefault();
        onError?.();
      }}
      onHttpError={({ nativeEvent }) => onError?.(nativeEvent.statusCode)}
      onRenderProcessGone={() => onError?.()}
    />
  );
}
