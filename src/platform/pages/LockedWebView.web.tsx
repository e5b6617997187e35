import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import { type LockedWebViewProps, originOf } from './lockedWebPage';

export type { LockedWebViewHandle, LockedWebViewProps } from './lockedWebPage';

/** Some servers have the page but refuse HEAD requests. */
const REFUSES_HEAD = 405;

/**
 * Moves one of our own pages to a subdomain, because a page with the app's origin could read the stored
 * session.
 */
function onOtherOrigin(url: string, name: string): string {
  const place = new URL(url);
  if (place.origin === location.origin) place.host = `${name}.${place.host}`;
  return place.href;
}

/**
 * The only component that shows a web page inside the app. The `frame-src` of the app's own page limits which
 * sites can be shown.
 */
export function LockedWebView({
  ref,
  url,
  html,
  storageProfile = 'pages',
  rights = {},
  onMessage,
  onStart,
  onLoad,
  onError,
  style,
}: LockedWebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const isText = html !== undefined;
  const address = rights.storage && !isText ? onOtherOrigin(url, storageProfile) : url;
  const hasOrigin = rights.storage && !isText && originOf(address) !== location.origin;

  const send = (value: unknown) => frame.current?.contentWindow?.postMessage(value, '*');
  useImperativeHandle(ref, () => ({ send, run() {} }));

  const hear = useEffectEvent(({ source, data }: MessageEvent<unknown>) => {
    const isOfPage = source === frame.current?.contentWindow;
    if (isOfPage && typeof data === 'string') onMessage?.(data, isText ? 'null' : originOf(url));
  });
  const start = useEffectEvent(() => onStart?.());
  const fail = useEffectEvent(() => onError?.());
  useEffect(() => {
    const listen = (event: MessageEvent<unknown>) => hear(event);
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, []);
  useEffect(() => {
    start();
    if (isText) return;
    // An iframe fires no event if its page can't be reached.
    let isGone = false;
    fetch(address, { method: 'HEAD', mode: 'no-cors', referrerPolicy: 'no-referrer' }).then(
      ({ ok, type, status }) => isGone || ok || type === 'opaque' || status === REFUSES_HEAD || fail(),
      () => isGone || fail(),
    );
    return () => {
      isGone = true;
    };
  }, [address, isText]);

  const sandbox = [
    'allow-scripts allow-modals allow-forms',
    hasOrigin && 'allow-same-origin allow-downloads',
  ];
  const allowed = [rights.autoplay && 'autoplay', rights.cameraAndMicrophone && 'camera; microphone'];
  return (
    <View style={style}>
      <iframe
        // Remounted for each address: loading one in the same iframe would add an entry to the browser's
        // history.
        key={html ?? address}
        ref={frame}
        // Without query and hash, which may contain a secret.
        title={url.replace(/[?#].*/s, '')}
        src={isText ? undefined : address}
        srcDoc={html}
        sandbox={sandbox.filter(Boolean).join(' ')}
        allow={allowed.filter(Boolean).join('; ')}
        referrerPolicy="no-referrer"
        onLoad={() => onLoad?.()}
        style={{ border: 'none', width: '100%', height: '100%' }}
      />
    </View>
  );
}
