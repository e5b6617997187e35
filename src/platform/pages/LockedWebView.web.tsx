import { useEffect, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import { tellingEscape, useEscapeFromFrame } from './escapeFromFrame';
import { FencedPage } from './FencedPage';
import { useFrameDoor } from './frameDoor';
import { hearPage } from './hearPage';
import { pageInside, useKeptKeys, useKeysUntilTouched } from './keptKeys';
import { useKeysOfApp } from './keysOfApp';
import { useLastWords } from './lastWords';
import {
  isStrangers,
  LEFT_EMPTY,
  type LockedWebViewProps,
  NO_WINDOW_OF_ITS_OWN,
  originOf,
  siteFramePage,
} from './lockedWebPage';
import { SealedFrame } from './SealedFrame';

export type { LockedWebViewHandle, LockedWebViewProps } from './lockedWebPage';

/** Not every server that has a page answers whether it does. */
const REFUSES_HEAD = 405;

/** The only web page inside the app: a frame with nothing but what it is given. */
export function LockedWebView(props: LockedWebViewProps) {
  const Page = props.fenced ? FencedPage : PageOfUrl;
  return <Page key={props.html ?? props.url} {...props} />;
}

function PageOfUrl({
  ref,
  url,
  html,
  sealed = false,
  keptApartAs,
  covered,
  still = false,
  alone = false,
  onKeysWanted,
  onPress,
  rights = {},
  onMessage,
  onStart,
  onLoad,
  onError,
  onLeft,
  style,
}: LockedWebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const loads = useRef(0);
  const floods = useFrameDoor(isStrangers({ html, covered }), onError);
  useEscapeFromFrame(frame);
  // A page from elsewhere tells nothing of Escape.
  const keepsKeys = (still && html === undefined) || onKeysWanted !== undefined;
  const fightsForKeys = useKeptKeys(frame, keepsKeys, onKeysWanted, onPress);
  useKeysUntilTouched(frame, alone);
  const isAway = useKeysOfApp(frame, covered);
  useLastWords(frame, html === undefined ? undefined : keptApartAs, (data) => {
    if (typeof data === 'string') onMessage?.(data, 'null', false);
    return false;
  });
  const isOut = isAway || fightsForKeys || floods;
  if (isOut) loads.current = 0;
  const origin = originOf(url);
  /** Without storage a page has no origin of its own. It is known by the frame not having moved on. */
  const isNameless = () => !rights.storage && loads.current <= 1;
  /** Nobody knows which page the frame shows by now, and the app can't speak with it. */
  const isLost = () => onMessage && html === undefined && !rights.storage && loads.current > 1;

  const give = (value: unknown) =>
    frame.current?.contentWindow?.postMessage(value, isNameless() ? '*' : origin);
  const tellInside = (words: unknown) => pageInside(frame.current)?.postMessage(words, '*');
  useImperativeHandle(ref, () => ({ send: give, tell: give, run() {}, tellInside }));

  const started = useRef(onStart);
  // What a frame loads later can't be told from another page.
  useEffect(() => started.current?.(), []);

  const isOfWeb = html === undefined && covered !== undefined;
  const failed = useRef(onError);
  failed.current = onError;
  const left = useRef(onLeft);
  left.current = onLeft;
  useEffect(() => {
    const receive = (data: unknown, sender: string) => {
      const hasLeft = html !== undefined && loads.current > 1;
      if (hasLeft || typeof data !== 'string') return;
      if (isOfWeb && data === LEFT_EMPTY) return left.current?.();
      const isOpenedPage = sender === 'null' && !rights.storage && loads.current <= 1;
      const isTouched = html !== undefined && navigator.userActivation?.isActive;
      onMessage?.(data, isOpenedPage ? origin : sender, isTouched);
    };
    return hearPage(frame, receive);
  }, [onMessage, origin, rights.storage, html, isOfWeb]);

  useEffect(() => {
    if (html !== undefined) return;
    // A frame doesn't tell that its page could not be reached.
    let gone = false;
    fetch(url, { method: 'HEAD', mode: 'no-cors', referrerPolicy: 'no-referrer' }).then(
      ({ ok, type, status }) =>
        gone || ok || type === 'opaque' || status === REFUSES_HEAD || failed.current?.(),
      () => gone || failed.current?.(),
    );
    return () => {
      gone = true;
    };
  }, [url, html]);

  // A page of the app's own origin could free itself with both: it comes from the server that sent the app.
  const hasOrigin = rights.storage && html === undefined;
  // Scripts hear of a form that is sent only where forms may be.
  const sandbox = [rights.scripts && 'allow-scripts allow-forms', hasOrigin && 'allow-same-origin'];
  const text = isOfWeb ? siteFramePage(url) : html;
  const allowed = [
    rights.autoplay && 'autoplay',
    rights.cameraAndMicrophone && 'camera; microphone',
    text !== undefined && NO_WINDOW_OF_ITS_OWN,
  ];
  if (isOut) return <View style={style} />;
  const look = {
    ref: frame,
    // What stands behind the address may be a secret.
    title: url.replace(/[?#].*/s, ''),
    sandbox: sandbox.filter(Boolean).join(' '),
    allow: allowed.filter(Boolean).join('; '),
    referrerPolicy: 'no-referrer',
    onLoad() {
      loads.current += 1;
      if (isLost()) onError?.();
      else onLoad?.();
    },
    onError: () => onError?.(),
    style: { border: 'none', width: '100%', height: '100%' },
  } as const;
  const page = text && tellingEscape(text);
  return (
    <View style={style}>
      {sealed && page ? (
        <SealedFrame {...look} page={page} />
      ) : (
        <iframe {...look} src={text === undefined ? url : undefined} srcDoc={page} />
      )}
    </View>
  );
}
