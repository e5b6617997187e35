import { useCallback, useEffect, useRef, useState } from 'react';
import { composerMaxHeight } from './composerHeight';

/**
 * Android measures the input while the user types, but not when its text is replaced: cleared after sending,
 * dictated or restored. This hook makes Android measure it again. Call `noteTyped` before storing typed text.
 */
export function useComposerRemeasure(text: string) {
  const measuredText = useRef(text);
  const [flip, setFlip] = useState(false);

  useEffect(() => {
    if (text === measuredText.current) return;
    measuredText.current = text;
    const frame = requestAnimationFrame(() => setFlip((last) => !last));
    return () => cancelAnimationFrame(frame);
  }, [text]);

  const noteTyped = useCallback((typed: string) => {
    measuredText.current = typed;
  }, []);
  return { maxHeight: composerMaxHeight(flip), noteTyped };
}
