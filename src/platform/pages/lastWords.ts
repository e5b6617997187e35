import { type RefObject, useLayoutEffect, useRef } from 'react';
import { pageInside } from './keptKeys';
import { LAST_WORDS, SAID_WITHIN_MS } from './keptStorage';
import { waitForLeaving } from './storedByPages';

/** Tells a page that it goes, and waits until it has said what it stores then. */
export function askLastWords(frame: HTMLIFrameElement | null): Promise<void> {
  const page = pageInside(frame);
  if (!page) return Promise.resolve();
  return new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer);
      window.removeEventListener('message', listen);
      resolve();
    };
    const timer = setTimeout(end, SAID_WITHIN_MS);
    const listen = ({ source, data }: MessageEvent<unknown>) => {
      if (source === frame?.contentWindow && data === LAST_WORDS) end();
    };
    window.addEventListener('message', listen);
    page.postMessage(LAST_WORDS, '*');
  });
}

/**
 * Many pages store something as they go, and nobody would hear of it: so one that is taken away stays for a moment, out of
 * sight. Only newer browsers can move it as it is.
 */
export function useLastWords(
  frame: RefObject<HTMLIFrameElement | null>,
  hear: ((data: unknown) => void) | undefined,
) {
  const heard = useRef(hear);
  heard.current = hear;
  useLayoutEffect(
    () => () => {
      const [page, hearLast] = [frame.current, heard.current];
      if (!page || !hearLast) return;
      const place = document.createElement('div');
      if (!('moveBefore' in place) || typeof place.moveBefore !== 'function') return;
      place.hidden = true;
      document.body.append(place);
      place.moveBefore(page, null);
      const listen = ({ source, data }: MessageEvent<unknown>) => {
        if (source === page.contentWindow) hearLast(data);
      };
      window.addEventListener('message', listen);
      const leaving = askLastWords(page).then(() => {
        window.removeEventListener('message', listen);
        place.remove();
      });
      waitForLeaving(leaving);
    },
    [frame],
  );
}
