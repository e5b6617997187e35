/*
 * Draws the bubble of one room message: a background that depends on writer, selection and jumps,
 * an optional quote, and below it the body. bodyOf splits the message; the bubble takes the quote,
 * and Body picks a renderer by the kind of the rest. The long-press handler travels down to the
 * innermost part that takes touches, since that part would otherwise keep the press from the row.
 * Sent text is the exception: it is selectable and gets no handler.
 */
import { StyleSheet, View } from 'react-native';
import { VoiceMessage } from '@/files/sent/VoiceMessage';
import { useCopy } from '@/i18n/useCopy';
import { withEllipsis } from '@/lib/cutText';
import { oneLine } from '@/lib/oneLine';
import { AppShareCard } from '@/render/cards/AppShareCard';
import { LONG_PRESS_MS } from '@/render/cards/CardFrame';
import { MapCard } from '@/render/cards/map/MapCard';
import type { ReplyQuote } from '@/render/markup/replyQuote';
import { replaceWechatEmoji } from '@/render/markup/wechatEmoji';
import { PlainMessageText } from '@/render/message-text/PlainMessageText';
import { isNotSent } from '@/rooms/messages/deliveries';
import { bodyOf } from '@/rooms/messages/messageBody';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import type { RoomLocation, RoomVoiceNote } from '@/rooms/messages/voiceAndLocation';
import { highlightsSearchWords, jumpToMessage } from '@/rooms/open-room/messageJump';
import { useRoom } from '@/rooms/RoomContext';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { PressArea } from '@/ui/controls/PressArea';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CachedRoomVoiceMessage } from './CachedRoomVoiceMessage';

const FLASH_COLOR = 'rgba(255,226,122,0.4)';
/**
 * Applies to the quoted text after it is made one line; the name in front is not counted.
 */
const MAX_QUOTE_LENGTH = 80;
/** Of the corner on the writer's side. */
const SPEAKER_CORNER_RADIUS = 4;

type MessageBubbleProps = {
  message: RoomMessage;
  onLongPress?: () => void;
};

export function MessageBubble({ message, onLongPress }: MessageBubbleProps) {
  const room = useRoom();
  const { colors } = useTheme();
  const { quote } = bodyOf(message);
  // A jump tints the whole bubble only when the search words aren't highlighted in it, so a
  // message doesn't get both marks.
  const isFlashed = room.flashedMessage.use(
    (target) => target?.id === message.id && !highlightsSearchWords(room, target.id, target.query),
  );
  // Without a set of selected ids the lookup gives undefined, which the comparison turns into
  // false.
  const isPicked = room.selectedIds.use((ids) => ids?.has(message.id) === true);
  const sideStyle = message.mine
    ? { backgroundColor: colors.userBubble, borderBottomRightRadius: SPEAKER_CORNER_RADIUS }
    : {
        // A selected row has the same grey as the bubble.
        backgroundColor: isPicked ? colors.bg : colors.surfaceAlt,
        borderBottomLeftRadius: SPEAKER_CORNER_RADIUS,
      };
  return (
    <View style={[styles.bubble, sideStyle, isFlashed && { backgroundColor: FLASH_COLOR }]}>
      {quote && <Quote quote={quote} />}
      <Body message={message} onLongPress={onLongPress} />
    </View>
  );
}

/**
 * A quote without a mid is shown but can't be tapped, as there is no message to jump to.
 */
function Quote({ quote: { mid, name, text } }: { quote: ReplyQuote }) {
  const room = useRoom();
  const { colors } = useTheme();
  return (
    <Touchable
      disabled={!mid}
      onPress={() => jumpToMessage(room, mid)}
      style={[styles.quote, { borderLeftColor: colors.accent }]}
    >
      <Text numberOfLines={2} style={[styles.quoteText, { color: colors.textDim }]}>
        {name !== '' && <Text style={styles.quoteName}>{`${name}: `}</Text>}
        {withEllipsis(oneLine(text), MAX_QUOTE_LENGTH)}
      </Text>
    </Touchable>
  );
}

/**
 * The special kinds return first, so everything below them deals with plain text or with a
 * recording that has no text yet.
 */
function Body({ message, onLongPress }: MessageBubbleProps) {
  const { body } = bodyOf(message);
  const { delivery } = message;
  if (body.kind === 'voice') return <Voice message={message} note={body.note} onLongPress={onLongPress} />;
  if (body.kind === 'place') return <Place place={body.place} onLongPress={onLongPress} />;
  if (body.kind === 'app') {
    // A friend could name any app id, so only ids in the user's own messages are trusted.
    const app = message.mine ? body.app : { ...body.app, id: null };
    return (
      <View style={styles.shared}>
        {body.text !== '' && <PlainMessageText text={replaceWechatEmoji(body.text)} />}
        <AppShareCard data={app} onLongPress={onLongPress} />
      </View>
    );
  }
  // The text of a voice message exists only after its upload. Until then the recording plays from
  // its own uri on the device; once the content is a voice note, the first branch plays the
  // uploaded attachment.
  if (!body.text && delivery?.voice) {
    const { uri, durationSec } = delivery.voice;
    return (
      <VoiceMessage url={uri} name={`voice-${message.id}.wav`} dur={durationSec} onLongPress={onLongPress} />
    );
  }
  if (!body.text) return null;
  // Selectable text uses a long press to start a selection. A message that isn't sent gives that
  // up, so the press area around it can open the menu instead.
  const text = <PlainMessageText text={replaceWechatEmoji(body.text)} selectable={!isNotSent(message)} />;
  if (!isNotSent(message)) return text;
  return (
    <PressArea accessibilityRole="none" onLongPress={onLongPress} delayLongPress={LONG_PRESS_MS}>
      {text}
    </PressArea>
  );
}

function Voice({ message, note, onLongPress }: MessageBubbleProps & { note: RoomVoiceNote }) {
  const room = useRoom();
  const { colors } = useTheme();
  // Undefined means there is no transcript entry and nothing is drawn. An empty string is an entry
  // without words and shows as an ellipsis, so the two must stay apart.
  const transcript = room.voiceTexts.use((texts) => texts.get(message.id));
  return (
    <>
      <CachedRoomVoiceMessage
        roomId={room.id}
        messageId={message.id}
        voice={note}
        onLongPress={onLongPress}
      />
      {transcript !== undefined && (
        <Text selectable style={[styles.words, { color: colors.text, borderTopColor: colors.border }]}>
          {transcript || '…'}
        </Text>
      )}
    </>
  );
}

function Place({ place, onLongPress }: { place: RoomLocation; onLongPress?: () => void }) {
  const { locTag } = useCopy(ROOM_COPY);
  const { colors, font } = useTheme();
  const { lat, lng, name, addr } = place;
  // With an empty name and the address "Pier 4", both the heading and the card say "Pier 4". If
  // both are empty, the heading is left out and the card takes the general label locTag.
  const title = name || addr;
  // The handler goes to this area for presses on the title and to the card for presses on the map,
  // with the same delay as other cards.
  return (
    <PressArea
      accessibilityRole="none"
      onLongPress={onLongPress}
      delayLongPress={LONG_PRESS_MS}
      style={styles.place}
    >
      {title !== '' && (
        <Text numberOfLines={1} style={[font.title, styles.placeTitle, { color: colors.text }]}>
          {title}
        </Text>
      )}
      <MapCard data={{ q: `${lat},${lng}`, name: title || locTag, lat, lng }} onLongPress={onLongPress} />
    </PressArea>
  );
}

const styles = StyleSheet.create({
  bubble: { maxWidth: '100%', paddingHorizontal: 15, paddingVertical: 9, borderRadius: radius.lg },
  quote: { marginBottom: space.xs, paddingLeft: space.sm, borderLeftWidth: 3 },
  quoteText: { fontSize: 13, lineHeight: 18 },
  quoteName: { fontWeight: '600' },
  words: {
    marginTop: space.sm,
    paddingTop: space.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
    fontSize: 16,
    lineHeight: 25,
  },
  shared: { gap: space.sm },
  place: { width: 240, maxWidth: '100%' },
  placeTitle: { marginBottom: space.xs, fontSize: 15 },
});
