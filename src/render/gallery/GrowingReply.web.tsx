import { useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { ThemeProvider, useTheme } from '@/ui/theme/ThemeProvider';
import ChatMarkdown from '../ChatMarkdown';

/**
 * `showReply(text)` draws a live reply at once, so that its cost can be measured. It has a page root of its own, like
 * the renderers that it is compared with.
 */
export function GrowingReply() {
  const page = useRef<HTMLDivElement>(null);
  const { colors } = useTheme();
  useEffect(() => {
    if (!page.current) return;
    const root = createRoot(page.current);
    root.render(
      <ThemeProvider>
        <Reply />
      </ThemeProvider>,
    );
    return () => root.unmount();
  }, []);
  return <div ref={page} style={{ position: 'fixed', inset: 0, overflow: 'auto', background: colors.bg }} />;
}

function Reply() {
  // As in a chat, something stands there before a reply begins.
  const [text, setText] = useState('Call `showReply(text)` to draw a reply.');
  useEffect(() => {
    const showReply = (next: string) => flushSync(() => setText(next));
    Object.assign(window, { showReply });
  }, []);
  return <ChatMarkdown content={text} live selectable />;
}
