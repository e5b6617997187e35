import { type ComponentProps, useEffect, useEffectEvent, useRef } from 'react';

/** Comes with an order to the browser that nothing in it may connect to anybody (`public/sealed.html`). */
const SEALED_PAGE = '/sealed.html';

type SealedFrameProps = Omit<ComponentProps<'iframe'>, 'src' | 'srcDoc' | 'onError'> & {
  page: string;
  onError?: () => void;
};

/**
 * A frame for a page that is given as text, from which nothing gets out. A policy inside the page would not do: browsers
 * look for a site whose name they are told, and only then refuse to go there.
 */
export function SealedFrame({ page, onLoad, onError, ...frame }: SealedFrameProps) {
  const isGiven = useRef(false);
  const fail = useEffectEvent(() => onError?.());
  useEffect(() => {
    // A frame doesn't tell that its page could not be had. Without a network both take it from the browser's cache.
    fetch(SEALED_PAGE).then(({ ok }) => ok || fail(), fail);
  }, []);
  return (
    <iframe
      {...frame}
      src={SEALED_PAGE}
      onLoad={(event) => {
        if (isGiven.current) return onLoad?.(event);
        isGiven.current = true;
        event.currentTarget.contentWindow?.postMessage(page, '*');
      }}
    />
  );
}
