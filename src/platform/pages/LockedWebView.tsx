import { useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { WebView, type WebViewProps } from 'react-native-webview';
import { config } from '@/config';
import { parseUrl } from '@/lib/parseUrl';
import { useLinkAhead } from './linkAhead';
import { framePage, isStrangers, type LockedWebViewProps, originOf, TOUCH_COUNTS_MS } from './lockedWebPage';
import { createFloodGauge } from './messageFlood';
import { useStepsInView } from './stepsInView';

export type { LockedWebViewHandle, LockedWebViewProps } from './lockedWebPage';

type Request = Parameters<NonNullable<WebViewProps['onShouldStartLoadWithRequest']>>[0];

/** A jump inside a page changes only what follows the "#". */
const pageAddress = (address: string) => (parseUrl(address)?.href ?? address).replace(/#.*/, '');

/** A finger that moves less has pressed something. */
const SCROLLS_FROM = 16;

/** How Android names a page that was given as text once somebody has jumped inside it. */
const TEXT_PAGE = 'data:text/html;charset=utf-8;base64,';

/** The only web page inside the app: everything is off that it is not given. */
export function LockedWebView(props: LockedWebViewProps) {
  // A page that was dropped stays away until another one is asked for.
  return <PageOfUrl key={props.html ?? props.url} {...props} />;
}

function PageOfUrl({
  ref,
  url,
  html,
  framed = false,
  fenced = false,
  keptApartAs,
  asker,
  covered,
  still = false,
  sharesTouches = false,
  unzoomable = false,
  onKeysWanted,
  onPress,
  rights = {},
  startScript,
  mayOpen,
  onPlace,
  onMessage,
  onStart,
  onLoad,
  onError,
  onStepFailed,
  style,
}: LockedWebViewProps) {
  const view = useRef<WebView>(null);
  const refused = useRef<string | null>(null);
  const answered = useRef<{ address: string; may: boolean } | null>(null);
  const [dropped, setDropped] = useState(false);
  const drop = () => {
    setDropped(true);
    onError?.();
  };
  const [isTooMuch] = useState(createFloodGauge);
  const touchedAt = useRef(Number.NEGATIVE_INFINITY);
  const touchedY = useRef(0);
  const run = (script: string) => view.current?.injectJavaScript(script);
  const ahead = useLinkAhead(run, fenced ? onStepFailed : undefined);
  const steps = useStepsInView(view, onPlace !== undefined && !covered);
  const noteTouch = () => {
    touchedAt.current = Date.now();
    ahead.noteTouch();
    steps.noteTouch();
  };

  const give = (value: unknown) => {
    const [origin, data] = [originOf(url), value].map((one) => JSON.stringify(one));
    run(
      `if (location.origin === ${origin}) window.dispatchEvent(new MessageEvent('message', { data: ${data} })); true;`,
    );
  };
  useImperativeHandle(ref, () => ({
    send: give,
    tell: give,
    run,
    tellInside: (words) => run(`if (frames[0]) frames[0].postMessage(${JSON.stringify(words)}, '*'); true;`),
  }));

  const page = framed ? framePage(url) : html;
  const base = framed ? config.webOrigin : url;
  const isItself = (address: string) =>
    pageAddress(address) === pageAddress(base) ||
    (page !== undefined && ['about:blank', TEXT_PAGE].includes(pageAddress(address)));
  /** Scripts may give their page any address of its site. Android tells of that as if it were loaded. */
  const isOfSite = (address: string) => address.startsWith('http') && originOf(address) === originOf(base);
  const isTouched = () => Date.now() - touchedAt.current < TOUCH_COUNTS_MS;
  const decide = (address: string, isTopFrame = true): boolean => {
    const may = isItself(address) || mayOpen(address, isTopFrame, isTouched());
    refused.current = may ? null : address;
    return may;
  };

  /** Android waits only for a moment, then asks again without a lock: what an answer did isn't done twice. */
  const answer = ({ url: address, isTopFrame, lockIdentifier }: Request): boolean => {
    const known = answered.current;
    answered.current = null;
    if (!lockIdentifier && known?.address === address) return known.may;
    const may = decide(address, isTopFrame) && (!isTopFrame || ahead.mayGo(address));
    if (lockIdentifier) answered.current = { address, may };
    return may;
  };

  // Android names no origin for pages that lie on this device.
  const senderOf = (address: string) =>
    address === 'null' && url.startsWith('file:') ? originOf(url) : originOf(address);

  if (dropped) return <View style={style} />;
  return (
    <WebView
      ref={view}
      source={page === undefined ? { uri: url } : { html: page, baseUrl: base }}
      containerStyle={style}
      // Seen until the page has drawn its own.
      style={{ backgroundColor: StyleSheet.flatten(style)?.backgroundColor ?? 'transparent' }}
      // With a shorter list the library would hand every other address to the system, without asking.
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={answer}
      onLoadStart={({ nativeEvent }) => {
        steps.noteStart(nativeEvent);
        // Android doesn't ask about forms that are sent.
        const { url: place } = nativeEvent;
        if (isOfSite(place) || (place !== refused.current && decide(place))) return onStart?.();
        drop();
      }}
      onNavigationStateChange={onPlace && (({ url: place, title }) => onPlace(place, title))}
      onTouchStart={({ nativeEvent }) => {
        noteTouch();
        touchedY.current = nativeEvent.pageY;
      }}
      onTouchEnd={({ nativeEvent }) => {
        noteTouch();
        if (Math.abs(nativeEvent.pageY - touchedY.current) < SCROLLS_FROM) onPress?.();
      }}
      injectedJavaScriptBeforeContentLoaded={startScript}
      javaScriptEnabled={rights.scripts ?? false}
      javaScriptCanOpenWindowsAutomatically={false}
      setSupportMultipleWindows={false}
      domStorageEnabled={rights.storage ?? false}
      cacheEnabled={rights.storage ?? false}
      thirdPartyCookiesEnabled={rights.cookiesOfOtherSites ?? false}
      sharedCookiesEnabled={false}
      saveFormDataDisabled
      allowFileAccess={(rights.localPictures ?? false) && url.startsWith('file:')}
      allowFileAccessFromFileURLs={false}
      allowUniversalAccessFromFileURLs={false}
      geolocationEnabled={false}
      // Android knows these by our patch of the library, which also keeps pages from putting files on the phone.
      allowingReadAccessToURL={keptApartAs}
      downloadingMessage={asker}
      textInteractionEnabled={!onKeysWanted}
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
      onMessage={
        onMessage &&
        (({ nativeEvent }) => {
          if (isStrangers({ html, covered }) && isTooMuch(Date.now(), nativeEvent.data.length)) drop();
          else if (!ahead.hear(nativeEvent.data))
            onMessage(nativeEvent.data, senderOf(nativeEvent.url), isTouched());
        })
      }
      onLoad={onLoad}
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
