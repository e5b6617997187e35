/*
 * Shows a reply in full and, on a press, writes it again from its first character, 14 characters
 * every 50 ms. The reply counts as live while the shown length is below that of the content.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PillButton } from '@/ui/controls/PillButton';
import { ChatMarkdown } from '../ChatMarkdown';

const CHARACTERS_PER_TICK = 14;
const TICK_MS = 50;

export function GrowingSample({ content }: { content: string }) {
  const [length, setLength] = useState(content.length);
  const live = length < content.length;
  useEffect(() => {
    if (!live) return;
    // The timer outlives many renders, so it must add to the known length, not to the one it
    // started with. The last step may overshoot, as from 99 to 113 of 100 characters; `slice` then
    // gives the whole text and the timer is cleared.
    const timer = setInterval(() => setLength((known) => known + CHARACTERS_PER_TICK), TICK_MS);
    return () => clearInterval(timer);
  }, [live]);
  return (
    <View>
      <PillButton small label="Write it again" onPress={() => setLength(1)} style={styles.again} />
      <ChatMarkdown content={content.slice(0, length)} live={live} selectable />
    </View>
  );
}

const styles = StyleSheet.create({ again: { alignSelf: 'flex-start', marginBottom: 12 } });
