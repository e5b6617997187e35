/*
 * Draws a card with retry, edit and remove buttons for the outbox messages that outboxTrayRows
 * picks. The tray follows both the outbox and the transcript rows, while the buttons pass the
 * message on to resend, editQueued and removeQueued. The cards keep no state of their own, so a
 * change becomes visible through the outbox.
 */
import { StyleSheet, View } from 'react-native';
import type { OutboxRow } from '@/cache/outbox/outboxStore';
import { useChat } from '@/chat/ChatContext';
import { resend } from '@/chat/sending/send';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { chatOutbox } from './chatOutbox';
import { editQueued, outboxTrayRows, removeQueued } from './queuedMessages';

/** Messages that the server doesn't have, above the composer. */
export function OutboxTray() {
  const chat = useChat();
  // The value isn't needed, only the subscription: chatOutbox reads the conversation id without
  // following it, so the tray would otherwise keep to the outbox of the former id.
  chat.conversationId.use((id) => id);
  const items = chatOutbox(chat).state.use((outbox) => outbox.items);
  // Drawn anew when another message waits, not with every piece of a reply.
  const ids = chat.chatRows.use((rows) =>
    outboxTrayRows(items, rows)
      .map(({ id }) => id)
      .join(),
  );
  // The ids are one string because strings compare by value, while a new array would differ each
  // time. If a and c are picked from a, b and c, the string is "a,c" and b gets no card. The order
  // is that of the outbox, and an id must not contain a comma.
  return items
    .filter(({ id }) => ids.split(',').includes(id))
    .map((message) => <Waiting key={message.id} message={message} />);
}

function Waiting({ message }: { message: OutboxRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  // A running reply only blocks the retry. Editing and removing stay possible.
  const isLive = chat.liveReply.use((live) => live);
  // Any status but failed gets the unconfirmed text.
  const state = t(message.status === 'failed' ? 'chat.queueFailed' : 'chat.queueUnconfirmed');
  return (
    <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={font.body}>
          {message.text}
        </Text>
        <Text style={[styles.state, { color: colors.danger }]}>{state}</Text>
      </View>
      <Action
        icon="refresh"
        label={t('common.retry')}
        disabled={isLive}
        onPress={() => void resend(chat, message)}
      />
      <Action icon="create-outline" label={t('chat.steerUndo')} onPress={() => editQueued(chat, message)} />
      <Action
        icon="trash-outline"
        label={t('chat.queueRemove')}
        onPress={() => void removeQueued(chat, message)}
      />
    </View>
  );
}

type ActionProps = {
  icon: 'refresh' | 'create-outline' | 'trash-outline';
  label: string;
  disabled?: boolean;
  onPress: () => void;
};

/**
 * The button shows just an icon, so the label is what a screen reader has to announce.
 */
function Action({ icon, label, disabled, onPress }: ActionProps) {
  const { colors, ui } = useTheme();
  return (
    <Touchable
      accessibilityLabel={label}
      accessibilityState={{ disabled }}
      disabled={disabled}
      rippleBorderless
      onPress={onPress}
      style={[styles.action, disabled && ui.btnDisabled]}
    >
      <Ionicons name={icon} size={18} color={colors.textDim} />
    </Touchable>
  );
}

/**
 * The three buttons take 132 points of the width, and the texts share what is left.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    marginBottom: space.sm,
    paddingLeft: space.lg,
    paddingVertical: space.xs,
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
  },
  texts: { flex: 1, minWidth: 0, paddingVertical: space.xs, gap: 2 },
  state: { fontSize: 12, lineHeight: 16 },
  action: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
  },
});
