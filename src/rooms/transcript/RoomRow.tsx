/*
 * Lays out one message of the transcript: its time if due, the writer's name, then a card,
 * attachments or a bubble, and the delivery line. The row reads shared room state for selection
 * and deletion, so those changes reach it without a new message. While messages are being
 * selected, the whole row becomes a tick target and the delivery line goes away. The menu comes
 * from useMessageMenu, and Content passes its opener to each part that handles its own touches.
 */
import { memo, type ReactNode, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { Speaker } from '@/chat/screen/reply/Speaker';
import { RowGuard } from '@/chat/screen/rows/RowGuard';
import { formatChatTime } from '@/i18n/dateLabels';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { BubbleAttachments } from '@/render/media/BubbleAttachments';
import {
  MessageTextSelectionContext,
  MessageTextSelectionRowContext,
} from '@/render/selectable-text/textSelectionContext';
import { RoomCards } from '@/rooms/cards/RoomCards';
import { attachmentBlocks } from '@/rooms/messages/attachmentBlocks';
import { bodyOf, messageName } from '@/rooms/messages/messageBody';
import { msgSenderName } from '@/rooms/messages/roomNames';
import { isCard, type RoomMessage } from '@/rooms/messages/roomRecords';
import { useRoom } from '@/rooms/RoomContext';
import { isSelectable, toggleSelected, useSelecting } from '@/rooms/selection/roomSelection';
import { PickRow } from '@/ui/list/PickRow';
import { contextMenuProps } from '@/ui/menu/contextMenuProps';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { DeliveryLine } from './DeliveryLine';
import { MessageBubble } from './MessageBubble';
import { timedMessages } from './timedMessages';
import { useMessageMenu } from './useMessageMenu';

/**
 * memo compares the message by identity, so a changed message must arrive as a new object for the
 * row to show the change.
 */
export const RoomRow = memo(({ message }: { message: RoomMessage }) => {
  const selectionMenu = use(MessageTextSelectionContext);
  const isDeleting = useRoom().deletingIds.use((ids) => ids.has(message.id));
  return (
    <RowGuard isSaved={!message.delivery}>
      <MessageTextSelectionRowContext value={message.id}>
        <Time message={message} />
        <Selectable message={message}>
          <View style={[message.mine ? styles.own : styles.other, isDeleting && styles.deleting]}>
            {/* Only saved messages can be quoted. */}
            <MessageTextSelectionContext value={message.delivery ? null : selectionMenu}>
              <Content message={message} />
            </MessageTextSelectionContext>
          </View>
        </Selectable>
      </MessageTextSelectionRowContext>
    </RowGuard>
  );
});

function Selectable({ message, children }: { message: RoomMessage; children: ReactNode }) {
  const room = useRoom();
  const isPicked = room.selectedIds.use((ids) => ids?.has(message.id) === true);
  // The hook sits in the condition but still runs on each render, as nothing returns before it.
  // Leaving selection brings back the delivery line with its retry.
  if (!useSelecting(room)) {
    return (
      <>
        {children}
        <DeliveryLine message={message} />
      </>
    );
  }
  return (
    <PickRow
      label={messageName(message)}
      isPicked={isPicked}
      disabled={!isSelectable(message)}
      onToggle={() => toggleSelected(room, message.id)}
    >
      {children}
    </PickRow>
  );
}

function Content({ message }: { message: RoomMessage }) {
  const room = useRoom();
  const { t } = useTranslation();
  const side = message.mine ? 'end' : 'start';
  const hasFiles = Boolean(message.attachments?.length);
  // The ref must stay on the outer view of the content, because the menu hook hands out the view
  // and the opener as a pair.
  const { view, openMenu } = useMessageMenu(message);
  const hasCard = isCard(message);
  // A recording that is still uploading has empty content but does have a delivery voice, so it
  // gets a bubble. A card never gets one, even if it has content, and a message with only files
  // doesn't either.
  const hasBubble = !hasCard && Boolean(message.content || message.delivery?.voice);
  // A long press on text opens the system's selection menu instead.
  const isText = !(hasCard || hasFiles || message.delivery) && bodyOf(message).body.kind === 'text';
  // Android may flatten a view that only does layout, which would leave the ref without a native
  // view. Turning collapsing off prevents that. Plain sent text gets no opener here, though the
  // bubble still receives it for bodies such as voice or places.
  return (
    <View
      ref={view}
      collapsable={false}
      {...contextMenuProps(isText ? undefined : openMenu)}
      style={[styles.column, { alignItems: message.mine ? 'flex-end' : 'flex-start' }]}
    >
      <Speaker name={message.mine ? t('chatMembers.you') : msgSenderName(room, message)} />
      {hasCard && <RoomCards message={message} onLongPress={openMenu} />}
      {hasFiles && (
        <BubbleAttachments
          blocks={attachmentBlocks(message)}
          messageId={message.id}
          own={message.mine ?? false}
          align={side}
          onLongPress={openMenu}
        />
      )}
      {hasBubble && <MessageBubble message={message} onLongPress={openMenu} />}
    </View>
  );
}

function Time({ message }: { message: RoomMessage }) {
  const room = useRoom();
  const language = useUiLanguage();
  const { colors } = useTheme();
  // Whether a time is due depends on the whole list and not on this message alone, so the row asks
  // the snapshot.
  const isShown = room.snapshot.use(({ messages }) => timedMessages(messages).has(message.id));
  if (!isShown) return null;
  return <Text style={[styles.time, { color: colors.textDim }]}>{formatChatTime(message.at, language)}</Text>;
}

const styles = StyleSheet.create({
  own: { alignItems: 'flex-end' },
  other: { alignItems: 'flex-start' },
  deleting: { opacity: 0.4 },
  column: { maxWidth: '84%', gap: space.sm },
  time: { marginTop: 2, marginBottom: 12, fontSize: 11, lineHeight: 16, textAlign: 'center' },
});
