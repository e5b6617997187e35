/*
 * Draws the user's message as selectable Markdown in a bubble, which gets an additional style
 * while the row has `steerWaiting` set.
 */
import { View } from 'react-native';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { ChatMarkdown } from '@/render/ChatMarkdown';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** What the user wrote. */
export function UserRow({ row }: { row: ChatRow }) {
  const { colors } = useTheme();
  // These styles depend on the colours of the current theme, so they can't be created once for the
  // module.
  const styles = createChatLayoutStyles(colors);
  return (
    <View style={styles.userRow}>
      <View style={styles.userColumn}>
        <View style={[styles.userBubble, row.steerWaiting && styles.steerWaiting]}>
          <ChatMarkdown content={row.text} variant="user" messageId={row.id} selectable />
        </View>
      </View>
    </View>
  );
}
