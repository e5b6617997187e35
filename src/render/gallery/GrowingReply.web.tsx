import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { ScrollView } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';
import ChatMarkdown from '../ChatMarkdown';

/** A page without anything else: `showReply(text)` draws a live reply at once, so that its cost can be measured. */
export const GrowingReply = () => (
  <ScrollView style={useTheme().ui.screen}>
    <Reply />
  </ScrollView>
);

function Reply() {
  const [text, setText] = useState('');
  useEffect(() => {
    const showReply = (next: string) => flushSync(() => setText(next));
    Object.assign(window, { showReply });
  }, []);
  return <ChatMarkdown content={text} live selectable />;
}
