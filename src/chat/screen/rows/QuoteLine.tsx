import { StyleSheet } from 'react-native';
import type { Person } from '@/api/records/people';
import { focusMessage } from '@/chat/scrolling/focusMessage';
import { useChat } from '@/chat/state/ChatContext';
import { withEllipsis } from '@/lib/cutText';
import { selectionAsync } from '@/platform/screen/haptics';
import type { ReplyQuote } from '@/render/markup/messageMarkup';
import { usePersonInChat } from '@/sharing/membership/usePersonInChat';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const SHOWN_LENGTH = 120;

type QuoteLineProps = {
  text: string;
  messageId?: string;
  /** Nothing is left out. */
  whole?: boolean;
};

/** The passage that a message answers. A press leads to it. */
export function QuoteLine({ text, messageId, whole = false }: QuoteLineProps) {
  const chat = useChat();
  const { colors } = useTheme();
  const locate = () => {
    void selectionAsync();
    void focusMessage(chat, { messageId });
  };
  return (
    <Touchable disabled={!messageId} hitSlop={8} onPress={locate} style={styles.line}>
      <Ionicons name="return-down-forward-outline" size={14} color={colors.textDim} />
      <Text numberOfLines={whole ? undefined : 1} style={[styles.text, { color: colors.textDim }]}>
        {whole ? text : withEllipsis(text, SHOWN_LENGTH)}
      </Text>
    </Touchable>
  );
}

type OthersQuoteProps = { quote: ReplyQuote; writer: Person | null };

/** The same above a message of somebody else: it says whose words those are. */
export function OthersQuote({ quote: { mid, name, text }, writer }: OthersQuoteProps) {
  const chat = useChat();
  const person = usePersonInChat(writer ?? { user_id: '', name }, {
    conversationId: chat.conversationId.use(),
    ownId: chat.user.id,
  });
  return <QuoteLine text={`${person.name}: ${text}`} messageId={mid} whole />;
}

const styles = StyleSheet.create({
  line: { maxWidth: '88%', flexDirection: 'row', alignItems: 'center', gap: 6, marginBottom: space.xs },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
});
