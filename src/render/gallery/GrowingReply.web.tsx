import { useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { ThemeProvider, useTheme } from '@/ui/theme/ThemeProvider';
import { ChatMarkdown } from '../ChatMarkdown';

/**
 * Sets `window.showReply(text)`, which renders a live reply synchronously, so that its cost can be measured.
 * The reply has its own React root, like the renderers that it is compared with.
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
  const [text, setText] = useState('Call `showReply(text)` to draw a reply.');
  useEffect(() => {
    const showReply = (next: string) => flushSync(() => setText(next));
    Object.assign(window, { showReply });
  }, []);
  return <ChatMarkdown content={text} live selectable />;
}
