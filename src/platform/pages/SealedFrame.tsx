import { type ComponentProps, useRef } from 'react';

/** Comes with an order to the browser that nothing in it may connect to anybody (`public/sealed.html`). */
export const SEALED_PAGE = '/sealed.html';

type SealedFrameProps = Omit<ComponentProps<'iframe'>, 'src' | 'srcDoc'> & { page: string };

/**
 * A frame for a page that is given as text, from which nothing gets out. A policy inside the page would not do: browsers
 * look for a site whose name they are told, and only then refuse to go there.
 */
export function SealedFrame({ page, onLoad, ...frame }: SealedFrameProps) {
  const isGiven = useRef(false);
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
