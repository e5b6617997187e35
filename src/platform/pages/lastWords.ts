import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { watchForFlood } from './frameDoor';
import { hearPage } from './hearPage';
import { pageInside } from './keptKeys';
import { LAST_WORDS, SAID_WITHIN_MS } from './keptStorage';
import { LEFT_EMPTY } from './lockedWebPage';
import { waitForLeaving } from './storedByPages';

/** The user's own page could else speak from a window above the app, long after it was closed. */
const CLOSES_WINDOWS_WITHIN_MS = 2000;

/** Tells a page that it goes, and waits until it has said what it stores then. */
export function askLastWords(frame: HTMLIFrameElement | null): Promise<void> {
  const page = pageInside(frame);
  if (!page) return Promise.resolve();
  return new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer);
      stopHearing();
      resolve();
    };
    const timer = setTimeout(end, SAID_WITHIN_MS);
    const stopHearing = hearPage({ current: frame }, (data) => data === LAST_WORDS && end());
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
 * sight. Only newer browsers can move it as it is. `name`: by which it stores things, if it does. `opensWindows`: until
 * `hear` is true for something that it says.
 */
export function useLastWords(
  frame: RefObject<HTMLIFrameElement | null>,
  name: string | undefined,
  hear: (data: unknown) => boolean,
  opensWindows = false,
) {
  const last = useRef({ name, hear, opensWindows });
  last.current = { name, hear, opensWindows };
  /** Nobody answers in a frame whose page has not begun, or has left it empty. */
  const speaker = useRef<Window>(null);
  useEffect(() => {
    const note = (data: unknown) => {
      // The sealed page says so before it is given one.
      const isEmpty = data === null || data === LEFT_EMPTY;
      speaker.current = (!isEmpty && frame.current?.contentWindow) || null;
    };
    return hearPage(frame, note);
  }, [frame]);
  useLayoutEffect(
    () => () => {
      const page = frame.current;
      const { name, hear, opensWindows } = last.current;
      if (name === undefined || !speaker.current || page?.contentWindow !== speaker.current) return;
      const place = document.createElement('div');
      if (!('moveBefore' in place) || typeof place.moveBefore !== 'function') return;
      place.hidden = true;
      document.body.append(place);
      place.moveBefore(page, null);
      const leaving = new AbortController();
      const end = () => leaving.abort();
      const timer = opensWindows ? setTimeout(end, CLOSES_WINDOWS_WITHIN_MS) : undefined;
      const stopHearing = hearPage({ current: page }, (data) => hear(data) && clearTimeout(timer));
      const stopWatching = watchForFlood(end);
      const isGone = new Promise<void>((resolve) => {
        leaving.signal.addEventListener('abort', () => {
          place.remove();
          clearTimeout(timer);
          stopHearing();
          stopWatching();
          resolve();
        });
      });
      waitForLeaving(name, isGone);
      void askLastWords(page).then(end);
      goBeforeKeys(page, leaving);
    },
    [frame],
  );
}
