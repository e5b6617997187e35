import { useEffect, useState } from 'react';
import { healStreamingMarkdown, holdsBareNumber, STREAM_SETTLE_MS } from './healStreamingMarkdown';

export function useHealedMarkdown(text: string, live: boolean): string {
  const [settled, setSettled] = useState<string | null>(null);
  // A number at the end may start a list item, so it is hidden until no more text follows.
  const waiting = live && holdsBareNumber(text) ? text : null;
  useEffect(() => {
    if (waiting === null) return;
    const timer = setTimeout(() => setSettled(waiting), STREAM_SETTLE_MS);
    return () => clearTimeout(timer);
  }, [waiting]);
  return live ? healStreamingMarkdown(text, { settled: text === settled }) : text;
}
