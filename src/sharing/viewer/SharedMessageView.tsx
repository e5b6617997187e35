/*
 * Draws one message of a shared chat, with its attachments. A message of the user gets the
 * writer's name, a quotation and a bubble; any other role is drawn as a reply across the full
 * width. The texts come from sharedChatText, where "" means that there is nothing to draw.
 */
import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { oneLine } from '@/lib/oneLine';
import { ChatMarkdown } from '@/render/ChatMarkdown';
import { ImportedHistoryMessage } from '@/render/message-text/ImportedHistoryMessage';
import { PlainMessageText } from '@/render/message-text/PlainMessageText';
import { WriterLine } from '@/sharing/membership/WriterLine';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SharedAttachmentView } from './SharedAttachmentView';
import type { SharedChat } from './sharedChat';
import { replyText, type SharedMessage, userMessageParts } from './sharedChatText';

type SharedMessageProps = { message: SharedMessage; chat: SharedChat };

/** Somebody else wrote the message, so it has no cards that act for the reader. */
export const SharedMessageView = memo(({ message, chat }: SharedMessageProps) => {
  // memo compares the props by identity, so a message is spared from drawing again only while its
  // parent passes the same message and chat objects.
  const { colors, font } = useTheme();
  const layout = createChatLayoutStyles(colors);
  // Computed before the role is checked, because hooks must run in the same order on each render.
  const reply = useMemo(() => replyText(message), [message]);
  // Stays undefined if the message has no attachments, which React draws as nothing.
  const attachments = message.attachments?.map((attachment) => (
    <SharedAttachmentView key={attachment.id} attachment={attachment} chat={chat} />
  ));
  if (message.role === 'user') {
    // Either part can be "". A message with only a picture therefore has no empty bubble.
    const { quotedText, text } = userMessageParts(message);
    return (
      <View style={layout.userRow}>
        {message.writer && <WriterLine person={message.writer} />}
        <View style={[layout.userColumn, styles.gap]}>
          {attachments}
          {quotedText !== '' && (
            <Text numberOfLines={2} style={[font.label, { color: colors.textDim }]}>
              {`“${oneLine(quotedText)}”`}
            </Text>
          )}
          {text !== '' && (
            <View style={layout.userBubble}>
              <PlainMessageText text={text} onLinkPress={chat.openLink} />
            </View>
          )}
        </View>
      </View>
    );
  }
  // The length is checked because an empty View would still add the gap of 8 below the reply.
  return (
    <View style={styles.gap}>
      {reply !== '' &&
        (message.imported_history ? (
          <ImportedHistoryMessage content={reply} selectable />
        ) : (
          <ChatMarkdown content={reply} selectable flushBottom onLinkPress={chat.openLink} />
        ))}
      {attachments && attachments.length > 0 && <View style={styles.attachments}>{attachments}</View>}
    </View>
  );
});

const styles = StyleSheet.create({
  gap: { gap: 8 },
  attachments: { gap: 8, alignItems: 'flex-start' },
});
