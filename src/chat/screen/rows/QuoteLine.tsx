/*
 * Shows the passage that a message answers as one dimmed line, and goes to the quoted message on a
 * tap. Without a messageId there is nothing to go to, so the line is disabled.
 */
import { StyleSheet } from 'react-native';
import { focusMessage } from '@/chat/scrolling/focusMessage';
import { useChat } from '@/chat/state/ChatContext';
import { withEllipsis } from '@/lib/cutText';
import { selectionAsync } from '@/platform/screen/haptics';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * Cuts a long quote before it gets to the Text, which then cuts again at the width of one line.
 */
const SHOWN_LENGTH = 120;

export function QuoteLine({ text, messageId }: { text: string; messageId?: string }) {
  const chat = useChat();
  const { colors } = useTheme();
  // Neither call is awaited, so the vibration doesn't hold up the way to the message.
  const locate = () => {
    void selectionAsync();
    void focusMessage(chat, { messageId });
  };
  return (
    <Touchable disabled={!messageId} hitSlop={8} onPress={locate} style={styles.line}>
      <Ionicons name="return-down-forward-outline" size={14} color={colors.textDim} />
      <Text numberOfLines={1} style={[styles.text, { color: colors.textDim }]}>
        {withEllipsis(text, SHOWN_LENGTH)}
      </Text>
    </Touchable>
  );
}

/**
 * The text shrinks and the icon doesn't, so a long quote ends inside the 88% instead of pushing
 * past it.
 */
const styles = StyleSheet.create({
  line: { maxWidth: '88%', flexDirection: 'row', alignItems: 'center', gap: 6, marginBottom: space.xs },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
});
