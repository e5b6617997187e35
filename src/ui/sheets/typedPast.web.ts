import { useEffect } from 'react';
import { readFrom } from '@/platform/screen/readFrom.web';

const HEADING = 'h1, h2, h3, [role="heading"]';

/**
 * Who types letters at a question was writing below it, and looks at the keys. The next Tab would lead to an answer, and
 * a blank would give it: so the focus goes back to the heading.
 */
export function useTypedPast(isAsked: boolean, onTyped: () => void) {
  useEffect(() => {
    if (!isAsked) return;
    const hear = ({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
      const isLetter = key.length === 1 && key !== ' ' && !ctrlKey && !metaKey && !altKey;
      if (!isLetter || (target instanceof Element && target.matches('input, textarea'))) return;
      // Another dialog may lie below.
      readFrom(document.activeElement?.closest('[role="dialog"]')?.querySelector(HEADING));
      onTyped();
    };
    window.addEventListener('keydown', hear, true);
    return () => window.removeEventListener('keydown', hear, true);
  }, [isAsked, onTyped]);
}
