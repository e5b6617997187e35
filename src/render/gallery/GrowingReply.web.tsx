import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { ScrollView } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';
import ChatMarkdown from '../ChatMarkdown';

/** A page without anything else: `showReply(text)` draws a live reply at once, so that its cost can be measured. */
export function GrowingReply() {
  const [text, setText] = useState('');
  const { ui } = useTheme();
  useEffect(() => {
    const showReply = (next: string) => flushSync(() => setText(next));
    Object.assign(window, { showReply });
  }, []);
  return (
    <ScrollView style={ui.screen}>
      <ChatMarkdown content={text} live selectable />
    </ScrollView>
  );
}
