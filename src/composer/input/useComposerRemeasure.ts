import { useCallback, useEffect, useRef, useState } from 'react';
import { composerMaxHeight } from './composerHeight';

/**
 * A phone's input measures its content while people type, not when its text is replaced: cleared after a send,
 * dictated, restored. Lets it shrink then. `noteTyped` is called before a typed text is stored.
 */
export function useComposerRemeasure(text: string) {
  const known = useRef(text);
  const [flip, setFlip] = useState(false);

  useEffect(() => {
    if (text === known.current) return;
    known.current = text;
    const frame = requestAnimationFrame(() => setFlip((was) => !was));
    return () => cancelAnimationFrame(frame);
  }, [text]);

  const noteTyped = useCallback((typed: string) => {
    known.current = typed;
  }, []);
  return { maxHeight: composerMaxHeight(flip), noteTyped };
}
