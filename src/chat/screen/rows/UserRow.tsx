/*
 * Draws a message that a person wrote: the writer's name, then attachments, the quoted passage and
 * the bubble with chips and text, and below them the actions for a message that still waits. Most
 * parts appear only if the row has something for them. Who wrote it, whether one is a guest and
 * whether the chat has bots decide on names, colors and rights. Queued messages are drawn by it
 * too, from rows made for them.
 */
import { StyleSheet, View } from 'react-native';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { useMessageUploading } from '@/chat/draft/uploadingMessages';
import { useSelecting } from '@/chat/menus/selectedMessages';
import { Speaker } from '@/chat/screen/reply/Speaker';
import { useChat } from '@/chat/state/ChatContext';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import { isBotChat } from '@/chat/state/conversationKind';
import { otherWriter } from '@/chat/state/isOwnMessage';
import { chipsOf, mentionedBots } from '@/chat/state/messageChips';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { memoize } from '@/lib/memoize';
import { longPressAsync } from '@/platform/screen/haptics';
import { splitReplyMsg } from '@/render/markup/replyQuote';
import { BubbleAttachments } from '@/render/media/BubbleAttachments';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { WriterLine } from '@/sharing/membership/WriterLine';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { MessageChips } from './MessageChips';
import { QuoteLine } from './QuoteLine';
import { SteerActions } from './SteerActions';
import { UserMessageText } from './UserMessageText';

/**
 * Blocks without a transcript give an empty list, which flatMap drops. Two notes with "Hi" and
 * "Bye" give "Hi\nBye"; none at all gives undefined instead of an empty string.
 */
const transcriptsOf = (blocks: readonly AttachmentBlock[]): string | undefined =>
  blocks.flatMap((block) => (block.type === 'audio' && block.transcript) || []).join('\n') || undefined;

/**
 * Imported text isn't searched for a quote, so all of it stays in the body. A missing text counts
 * as empty.
 */
const quoteAndBody = memoize(({ text = '', importedHistory: isImported = false }: ChatRow) =>
  isImported ? { quote: null, body: text } : splitReplyMsg(text),
);

/** A message of the user, or of another member of a shared chat. */
export function UserRow({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = createChatLayoutStyles(colors);
  // Can still be NEW_CHAT, which isn't the id of a conversation, so the parts below get undefined
  // or null in its place.
  const id = chat.conversationId.use();
  const isGuest = chat.memberRole.use(isGuestRole);
  const isWithBots = chat.record.use(isBotChat);
  const sending = useMessageUploading(row.id);
  const selecting = useSelecting(chat);
  const chips = chipsOf(row, useUiLanguage());
  const chatBots = chat.record.use((record) => record?.bots);
  // Looks the mentioned bots up in the chat's record, in the order of the mentions. One that isn't
  // in the chat is left out: a, x, b with only a and b there gives a, b.
  const bots = mentionedBots(row).flatMap(({ id: bot }) => chatBots?.find((one) => one.id === bot) ?? []);
  // Subscribes to the record only to ask again when it changes; otherWriter gets the chat itself.
  const otherAuthor = chat.record.use(() => otherWriter(chat, row));
  const { quote, body } = quoteAndBody(row);
  // Bots answer each message in a turn of its own, so none waits to be added to their running reply.
  const isWaiting = row.steerWaiting && !isWithBots;
  // Attachments and quote stand outside the bubble, so a message with only a picture has no empty
  // bubble below it. Transcripts of voice notes are passed on only for messages of others, and a
  // guest's attachments don't count as their own.
  return (
    <View style={styles.userRow}>
      <View style={[styles.userColumn, isWaiting && styles.steerWaiting]}>
        {otherAuthor ? <WriterLine person={otherAuthor} /> : <Speaker name={t('chatMembers.you')} />}
        {row.attachments && row.attachments.length > 0 && (
          <View style={ownStyles.attachments}>
            <BubbleAttachments
              blocks={row.attachments}
              sending={sending}
              messageId={row.id}
              own={!otherAuthor && !isGuest}
              voiceText={otherAuthor && transcriptsOf(row.attachments)}
              conversationId={id === NEW_CHAT ? undefined : id}
              // A long press vibrates instead of playing the note. There is no menu.
              onVoiceLongPress={selecting ? undefined : () => void longPressAsync()}
            />
          </View>
        )}
        {quote?.text && <QuoteLine text={quote.text} messageId={quote.mid} />}
        {(body !== '' || chips.length > 0 || bots.length > 0) && (
          <View style={[styles.userBubble, isWithBots && { backgroundColor: colors.ink }]}>
            <MessageChips chips={chips} bots={bots} color={isWithBots ? colors.onInk : undefined} />
            {body !== '' && (
              <UserMessageText
                row={row}
                body={body}
                color={isWithBots ? colors.onInk : undefined}
                selectable={!selecting}
                conversationId={id === NEW_CHAT ? null : id}
              />
            )}
          </View>
        )}
      </View>
      <SteerActions row={row} />
    </View>
  );
}

const ownStyles = StyleSheet.create({ attachments: { marginBottom: space.sm } });
