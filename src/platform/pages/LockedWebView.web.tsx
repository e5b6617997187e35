import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { isRecord } from '@/lib/isRecord';
import { type LockedWebViewProps, originOf } from './lockedWebPage';

export type { LockedWebViewHandle, LockedWebViewProps } from './lockedWebPage';

const REFUSES_HEAD = 405;

/** Our own pages move to a subdomain, because with the app's origin they could read the stored session. */
function onOtherOrigin(url: string, name: string): string {
  const place = new URL(url);
  if (place.origin === location.origin) place.host = `${name}.${place.host}`;
  return place.href;
}

/**
 * The only component that shows web pages inside the app. The app's `frame-src` policy limits which sites can
 * be shown.
 */
export function LockedWebView({
  ref,
  url,
  html,
  storageProfile = 'pages',
  rights = {},
  mayOpen,
  onMessage,
  onStart,
  onLoad,
  onError,
  style,
}: LockedWebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const loads = useRef(0);
  const [hasLeft, setHasLeft] = useState(false);
  const isText = html !== undefined;
  const address = rights.storage && !isText ? onOtherOrigin(url, storageProfile) : url;
  const hasOrigin = rights.storage && !isText && originOf(address) !== location.origin;

  const send = (value: unknown) => frame.current?.contentWindow?.postMessage(value, '*');
  useImperativeHandle(ref, () => ({ send, run() {} }));

  const hear = useEffectEvent(({ source, data }: MessageEvent<unknown>) => {
    if (source !== frame.current?.contentWindow) return;
    if (typeof data === 'string') onMessage?.(data, isText ? 'null' : originOf(url));
    // A browser doesn't say where a frame goes: our own pages post the links that lead elsewhere.
    else if (isRecord(data) && typeof data.link === 'string') mayOpen(data.link, true, true);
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
    // An iframe fires no event when its page can't be reached, so a HEAD request tests the address.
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
  const allowed = [
    rights.autoplay && 'autoplay',
    rights.fullscreen && 'fullscreen',
    rights.cameraAndMicrophone && 'camera; microphone',
  ];
  return (
    <View style={style}>
      <iframe
        // Remounts for each address: navigating the same iframe would add an entry to the browser's history.
        key={`${html ?? address} ${hasLeft}`}
        ref={frame}
        // Query and hash may contain secrets.
        title={url.replace(/[?#].*/s, '')}
        src={isText ? undefined : address}
        srcDoc={html}
        sandbox={sandbox.filter(Boolean).join(' ')}
        allow={allowed.filter(Boolean).join('; ')}
        referrerPolicy="no-referrer"
        onLoad={() => {
          loads.current += 1;
          // A script has sent the document elsewhere, which the browser blocks with an error page: once, the
          // document is shown again.
          if (isText && loads.current === 2) setHasLeft(true);
          onLoad?.();
        }}
        style={{ border: 'none', width: '100%', height: '100%' }}
      />
    </View>
  );
}
