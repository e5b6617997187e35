import { type RefObject, useEffect, useState } from 'react';

/** From one field, or while it is covered: each time a single key may get through. */
const MOST_TAKES = 3;

const isField = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && element.matches('input, textarea, select, [contenteditable]');

/**
 * Browsers let a page hold the keys though another screen lies over it, and take them from a field of the app. So a
 * covered page gets none. While somebody writes in a field, a press on the page only ends that, and whatever it takes
 * without a press goes back. True when it doesn't stop: then it has to be away until it may have them. Pages of ours are
 * never said to be covered or not: they have the keys as they like.
 */
export function useKeysOfApp(
  frame: RefObject<HTMLIFrameElement | null>,
  isCovered: boolean | undefined,
): boolean {
  const [fights, setFights] = useState(false);
  useEffect(() => {
    if (isCovered === undefined) return;
    let field: HTMLElement | null = null;
    let takes = 0;
    let isTaken = false;
    const follow = () => {
      if (isTaken) return;
      const { activeElement } = document;
      const next = isField(activeElement) ? activeElement : null;
      if (next !== field) takes = 0;
      field = next;
      if (frame.current) frame.current.inert = field !== null;
      if (!field && !isCovered) setFights(false);
    };
    const leaveFrame = () => {
      if (document.activeElement === frame.current) frame.current?.blur();
    };
    const keep = () => {
      const lost = field;
      if (!lost && !isCovered) return;
      isTaken = true;
      leaveFrame();
      // The browser may give them to the page only now, and Firefox never says that it has them.
      setTimeout(() => {
        isTaken = false;
        const isOut = [frame.current, document.body].some((one) => one === document.activeElement);
        if (isOut && document.hasFocus()) {
          takes += 1;
          if (takes > MOST_TAKES) setFights(true);
          leaveFrame();
          lost?.focus();
        }
        follow();
      });
    };
    // Only then is it known where the keys have gone.
    const followSoon = () => setTimeout(follow);
    document.addEventListener('focusin', follow);
    document.addEventListener('focusout', followSoon);
    window.addEventListener('blur', keep);
    follow();
    keep();
    return () => {
      document.removeEventListener('focusin', follow);
      document.removeEventListener('focusout', followSoon);
      window.removeEventListener('blur', keep);
    };
  }, [frame, isCovered]);
  return fights;
}
