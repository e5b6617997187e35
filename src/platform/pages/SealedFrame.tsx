import { type ComponentProps, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { hearPage } from './hearPage';

/** Comes with an order to the browser that nothing in it may connect to anybody (`public/sealed.html`). */
const SEALED_PAGE = '/sealed.html';
/** It says that it is there before it has loaded. The news may take longer. */
const SAYS_SO_WITHIN_MS = 1000;
const MOST_TRIES = 4;

type SealedFrameProps = Omit<ComponentProps<'iframe'>, 'src' | 'srcDoc' | 'onError' | 'ref'> & {
  ref: RefObject<HTMLIFrameElement | null>;
  page: string;
  onError?: () => void;
};

/**
 * A frame for a page that is given as text, from which nothing gets out. A policy inside the page would not do: browsers
 * look for a site whose name they are told, and only then refuse to go there.
 */
export function SealedFrame({ ref, page, onLoad, onError, ...frame }: SealedFrameProps) {
  const [tries, setTries] = useState(1);
  const [hasLoaded, setLoaded] = useState(false);
  const [isThere, setThere] = useState(false);
  const isGiven = useRef(false);

  useEffect(() => hearPage(ref, () => setThere(true)), [ref]);

  const give = useEffectEvent(() => {
    isGiven.current = true;
    ref.current?.contentWindow?.postMessage(page, '*');
  });
  const tryAgain = useEffectEvent(() => {
    if (tries === MOST_TRIES) return onError?.();
    setLoaded(false);
    setTries(tries + 1);
  });
  useEffect(() => {
    if (!hasLoaded) return;
    if (isThere) return give();
    const timer = setTimeout(tryAgain, SAYS_SO_WITHIN_MS);
    return () => clearTimeout(timer);
  }, [hasLoaded, isThere]);

  return (
    <iframe
      {...frame}
      ref={ref}
      // Another address also leaves out an old copy that the browser has kept.
      src={tries === 1 ? SEALED_PAGE : `${SEALED_PAGE}?${tries}`}
      onLoad={(event) => (isGiven.current ? onLoad?.(event) : setLoaded(true))}
    />
  );
}
