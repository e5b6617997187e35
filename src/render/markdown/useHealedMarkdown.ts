import { useEffect, useState } from 'react';
import { healStreamingMarkdown, holdsBareNumber, STREAM_SETTLE_MS } from './healStreamingMarkdown';

export function useHealedMarkdown(text: string, live: boolean): string {
  const [settledText, setSettledText] = useState<string | null>(null);
  // A number at the end may start a list item, so it is hidden until no more text follows.
  const heldBackText = live && holdsBareNumber(text) ? text : null;
  useEffect(() => {
    if (heldBackText === null) return;
    const timer = setTimeout(() => setSettledText(heldBackText), STREAM_SETTLE_MS);
    return () => clearTimeout(timer);
  }, [heldBackText]);
  return live ? healStreamingMarkdown(text, { settled: text === settledText }) : text;
}
