import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { pageInside } from './keptKeys';
import { LAST_WORDS, SAID_WITHIN_MS } from './keptStorage';
import { LEFT_EMPTY } from './lockedWebPage';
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
 * Out of sight, a page could take the keys unseen, also from another frame: so it goes as soon as any frame has them. A
 * field that has lost them gets them back.
 */
function goBeforeKeys(page: HTMLIFrameElement, leaving: AbortController) {
  const { signal } = leaving;
  let left: EventTarget | null = null;
  const noteField = ({ target }: FocusEvent) => {
    left = target;
    setTimeout(() => {
      left = null;
    });
  };
  const look = (field: EventTarget | null) => {
    const { activeElement } = document;
    if (signal.aborted || !(activeElement instanceof HTMLIFrameElement)) return;
    leaving.abort();
    if (activeElement === page && field instanceof HTMLElement) field.focus({ preventScroll: true });
  };
  const lookNow = () => {
    const field = left;
    look(field);
    // Firefox names the frame only later.
    setTimeout(() => look(field));
  };
  document.addEventListener('focusout', noteField, { signal });
  window.addEventListener('blur', lookNow, { signal });
  page.blur();
  look(null);
}

/**
 * Many pages store something as they go, and nobody would hear of it: so one that is taken away stays for a moment, out of
 * sight. Only newer browsers can move it as it is. `name`: by which it stores things, if it does.
 */
export function useLastWords(
  frame: RefObject<HTMLIFrameElement | null>,
  name: string | undefined,
  hear: (data: unknown) => void,
) {
  const last = useRef({ name, hear });
  last.current = { name, hear };
  /** Nobody answers in a frame whose page has not begun, or has left it empty. */
  const speaker = useRef<MessageEventSource>(null);
  useEffect(() => {
    const note = ({ source, data }: MessageEvent<unknown>) => {
      if (!source || source !== frame.current?.contentWindow) return;
      // The sealed page says so before it is given one.
      speaker.current = data === null || data === LEFT_EMPTY ? null : source;
    };
    window.addEventListener('message', note);
    return () => window.removeEventListener('message', note);
  }, [frame]);
  useLayoutEffect(
    () => () => {
      const page = frame.current;
      const { name, hear } = last.current;
      if (name === undefined || !speaker.current || page?.contentWindow !== speaker.current) return;
      const place = document.createElement('div');
      if (!('moveBefore' in place) || typeof place.moveBefore !== 'function') return;
      place.hidden = true;
      document.body.append(place);
      place.moveBefore(page, null);
      const leaving = new AbortController();
      const { signal } = leaving;
      const listen = ({ source, data }: MessageEvent<unknown>) => {
        if (source === page.contentWindow) hear(data);
      };
      window.addEventListener('message', listen, { signal });
      const isGone = new Promise<void>((resolve) => {
        signal.addEventListener('abort', () => {
          place.remove();
          resolve();
        });
      });
      waitForLeaving(name, isGone);
      void askLastWords(page).then(() => leaving.abort());
      goBeforeKeys(page, leaving);
    },
    [frame],
  );
}
