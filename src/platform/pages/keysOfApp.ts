import { type RefObject, useEffect, useState } from 'react';
import { flushSync } from 'react-dom';

const isField = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && element.matches('input, textarea, select, [contenteditable]');

/** So often the user's own page may take them from one field: many go on to their next question by themselves. */
const MOST_TAKES_OF_OWN = 3;

/**
 * Browsers let a page take the keys from a field of the app, and from another page that lies over it. If it then keeps
 * them busy, it hears all that is typed meanwhile. So a stranger's page is taken away before it has them: true until it
 * may be there again. The user's own gives them back. While somebody writes in a field, a press on the page only ends
 * that. Pages of ours are never said to be covered or not: they have the keys as they like.
 */
export function useKeysOfApp(
  frame: RefObject<HTMLIFrameElement | null>,
  isCovered: boolean | undefined,
  isOwn = false,
): boolean {
  const [isAway, setAway] = useState(false);
  useEffect(() => {
    if (isCovered === undefined) return;
    // Who comes back from another tab goes on typing where they were.
    const isBelow = isCovered && !document.hidden;
    let field: HTMLElement | null = null;
    let lastField: HTMLElement | null = null;
    let takes = 0;
    const follow = () => {
      const { activeElement } = document;
      field = isField(activeElement) ? activeElement : null;
      if (field && field !== lastField) {
        lastField = field;
        takes = 0;
      }
      if (frame.current) frame.current.inert = field !== null;
      if (!field && !isBelow) setAway(false);
    };
    // The browser may give them to the page only now.
    const giveBack = (lost: HTMLElement | null) =>
      setTimeout(() => {
        frame.current?.blur();
        lost?.focus();
      });
    const keep = () => {
      const { activeElement } = document;
      // Who goes to another window comes back to the same field.
      const isTaken = field
        ? activeElement !== field
        : isBelow && (isOwn ? activeElement === frame.current : activeElement instanceof HTMLIFrameElement);
      if (!isTaken) return;
      takes += 1;
      if (isOwn && !isBelow && takes <= MOST_TAKES_OF_OWN) return giveBack(field);
      flushSync(() => setAway(true));
      field?.focus();
    };
    // Only then is it known where the keys have gone.
    const followSoon = () => setTimeout(follow);
    document.addEventListener('focusin', follow);
    document.addEventListener('focusout', followSoon);
    window.addEventListener('blur', keep);
    follow();
    if (isBelow) frame.current?.blur();
    setTimeout(keep);
    return () => {
      document.removeEventListener('focusin', follow);
      document.removeEventListener('focusout', followSoon);
      window.removeEventListener('blur', keep);
    };
  }, [frame, isCovered, isOwn]);
  return isAway;
}
