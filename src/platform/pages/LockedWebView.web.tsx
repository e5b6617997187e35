import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { isRecord } from '@/lib/isRecord';
import { type LockedWebViewProps, originOf } from './lockedWebPage';

export type { LockedWebViewHandle, LockedWebViewProps } from './lockedWebPage';

const METHOD_NOT_ALLOWED = 405;

/** Our own pages move to a subdomain, because with the app's origin they could read the stored session. */
function onOtherOrigin(url: string, name: string): string {
  const target = new URL(url);
  if (target.origin === location.origin) target.host = `${name}.${target.host}`;
  return target.href;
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
  incognito = false,
  rights = {},
  mayOpen,
  onMessage,
  onStart,
  onLoad,
  onError,
  style,
}: LockedWebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const loadCount = useRef(0);
  const [isReloaded, setIsReloaded] = useState(false);
  const isHtmlText = html !== undefined;
  // A frame without an origin of its own can store nothing.
  const mayStore = rights.storage && !isHtmlText && !incognito;
  const address = mayStore ? onOtherOrigin(url, storageProfile) : url;
  const keepsOrigin = mayStore && originOf(address) !== location.origin;

  const send = (value: unknown) => frame.current?.contentWindow?.postMessage(value, '*');
  useImperativeHandle(ref, () => ({ send, run() {} }));

  const handleMessage = useEffectEvent(({ source, data }: MessageEvent<unknown>) => {
    if (source !== frame.current?.contentWindow) return;
    if (typeof data === 'string') onMessage?.(data, isHtmlText ? 'null' : originOf(url));
    // A browser doesn't say where a frame goes, so our own pages post the links that lead elsewhere. `mayOpen`
    // opens them outside the frame.
    else if (isRecord(data) && typeof data.link === 'string') {
      const [isTopFrame, isClick] = [true, true];
      mayOpen(data.link, isTopFrame, isClick);
    }
  });
  const start = useEffectEvent(() => onStart?.());
  const fail = useEffectEvent(() => onError?.());
  useEffect(() => {
    const listen = (event: MessageEvent<unknown>) => handleMessage(event);
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, []);
  useEffect(() => {
    start();
    if (isHtmlText) return;
    // An iframe fires no event when its page can't be reached, so a HEAD request tests the address.
    let isCurrent = true;
    // The browser hides the status of other sites: their responses are "opaque".
    const isReachable = ({ ok, type, status }: Response) =>
      ok || type === 'opaque' || status === METHOD_NOT_ALLOWED;
    fetch(address, { method: 'HEAD', mode: 'no-cors', referrerPolicy: 'no-referrer' })
      .then(isReachable, () => false)
      .then((reachable) => {
        if (isCurrent && !reachable) fail();
      });
    return () => {
      isCurrent = false;
    };
  }, [address, isHtmlText]);

  const sandbox = [
    'allow-scripts allow-modals allow-forms',
    keepsOrigin && 'allow-same-origin allow-downloads',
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
        key={`${html ?? address} ${isReloaded}`}
        ref={frame}
        // Query and hash may contain secrets.
        title={url.replace(/[?#].*/s, '')}
        src={isHtmlText ? undefined : address}
        srcDoc={html}
        sandbox={sandbox.filter(Boolean).join(' ')}
        allow={allowed.filter(Boolean).join('; ')}
        referrerPolicy="no-referrer"
        onLoad={() => {
          loadCount.current += 1;
          // A second load means that a script tried to leave the document. The browser blocks that with an
          // error page, so the document is shown once more.
          if (isHtmlText && loadCount.current === 2) setIsReloaded(true);
          onLoad?.();
        }}
        style={{ border: 'none', width: '100%', height: '100%' }}
      />
    </View>
  );
}
