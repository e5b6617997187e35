import { useEffect, useState } from 'react';
import { healStreamingMarkdown, holdsBareNumber, STREAM_SETTLE_MS } from './healStreamingMarkdown';

/** The end of a text without half-written markdown, while it is live. */
export function useHealedMarkdown(text: string, live: boolean): string {
  const [settled, setSettled] = useState<string | null>(null);
  const waits = live && holdsBareNumber(text);
  useEffect(() => {
    if (!waits) return;
    const timer = setTimeout(() => setSettled(text), STREAM_SETTLE_MS);
    return () => clearTimeout(timer);
  }, [waits, text]);
  return live ? healStreamingMarkdown(text, { settled: text === settled }) : text;
}
