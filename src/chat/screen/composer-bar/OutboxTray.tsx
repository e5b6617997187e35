/*
 * Lists the messages that still wait in the outbox, with buttons to send, edit or remove them.
 * OutboxTray decides which messages show, and each TrayRow derives its status text and its
 * permitted actions from the message's status, the connection and the user's role. The buttons
 * pass the message on to the queue functions and keep no result here; the rows change when the
 * chat's state does.
 */
import type { ComponentProps } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useCutOff } from '@/api/connection/connectionStatus';
import { isTemporaryFailure } from '@/api/request/apiError';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { isIncognito, useWaitingMessages } from '@/chat/outbox/chatOutbox';
import { outboxTrayRows } from '@/chat/outbox/outboxViews';
import { editQueued, removeQueued, sendQueuedNow } from '@/chat/sending/queuedMessages';
import { useChat } from '@/chat/state/ChatContext';
import { useIsLive } from '@/chat/state/run';
import { useTranslation } from '@/i18n/translation';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function OutboxTray() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const items = useWaitingMessages(chat);
  const isLive = useIsLive(chat);
  const withdrawing = chat.withdrawingIds.use();
  // Subscribes to ids only, so that streamed text doesn't render the tray again.
  const ids = chat.chatRows.use((rows) =>
    outboxTrayRows(items, { rows, isLive, withdrawing })
      .map(({ id }) => id)
      .join(),
  );
  // No visible rows join to an empty string, which hides the whole tray.
  if (!ids) return null;
  // The string is turned back into messages in the order of `items`: with a, b and c waiting and
  // ids "a,c", the rows are a and c. An id must therefore never contain a comma.
  const shown = items.filter(({ id }) => ids.split(',').includes(id));
  return (
    <ScrollView
      accessibilityLabel={t(isIncognito(chat) ? 'chat.queueTemporary' : 'chat.queueLocalHint')}
      keyboardShouldPersistTaps="handled"
      style={[styles.tray, { backgroundColor: colors.surface, borderColor: colors.border }]}
      contentContainerStyle={styles.rows}
    >
      {shown.map((message) => (
        <TrayRow key={message.id} message={message} />
      ))}
    </ScrollView>
  );
}

const STATUS_TEXTS = {
  editing: 'chat.queueEditing',
  sending: 'chat.queueSending',
  unconfirmed: 'chat.queueUnconfirmed',
  failed: 'chat.queueFailed',
} as const;

/**
 * Picks the translation key under the message. A status other than queued comes first, then the
 * need for an edit, then being offline; so a blocked message keeps its edit notice even without a
 * connection. A queued message with neither problem gets null, and no line is drawn.
 */
function statusText(message: OutboxRow, isOffline: boolean) {
  const { status, restoreBlocked } = message;
  if (status !== 'queued') return STATUS_TEXTS[status];
  if (restoreBlocked) return 'chat.queuedNeedsEdit';
  return isOffline ? 'chat.queuedOffline' : null;
}

function TrayRow({ message }: { message: OutboxRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const hasLoadFailed = chat.historyQuery.use(({ error }) => isTemporaryFailure(error));
  // A history load that failed for a passing reason counts as offline too, even when the
  // connection itself isn't reported as cut off.
  const isOffline = useCutOff() || hasLoadFailed;
  const isGuest = chat.memberRole.use(isGuestRole);
  // The text is shown first; a message with files but no text gets a general attachment label, so
  // that its row isn't blank.
  const { status, text, files } = message;
  const state = statusText(message, isOffline);
  const isQueued = status === 'queued';
  // A message in either state already has something going on, so sending it again is not offered.
  const isSendingOrEditing = status === 'sending' || status === 'editing';
  // Sending a queued message at once stops the running reply, which guests may not do.
  const canSend = !isOffline && !isSendingOrEditing && !(isGuest && isQueued);
  // A message on its way can't be edited or removed. One that is being edited keeps both buttons,
  // though it can't be sent.
  const canChange = status !== 'sending';
  // For instance, a failed message online shows retry, edit and remove, also to a guest. A queued
  // one shows the send arrow instead of retry, but a guest sees just edit and remove. Offline, the
  // first button goes for everybody.
  return (
    <View style={styles.row}>
      <Ionicons name="time-outline" size={16} color={colors.textDim} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={font.body}>
          {text || (files.length > 0 && t('chat.queuedAttachment'))}
        </Text>
        {state && (
          <Text style={[styles.state, { color: status === 'failed' ? colors.danger : colors.textDim }]}>
            {t(state)}
          </Text>
        )}
      </View>
      {canSend && (
        <Action
          icon={isQueued ? 'arrow-up' : 'refresh'}
          label={t(isQueued ? 'chat.queuedSendNow' : 'common.retry')}
          hint={t(isQueued ? 'chat.queuedSendNowHint' : 'chat.queueRetryHint')}
          onPress={() => void sendQueuedNow(chat, message)}
        />
      )}
      {canChange && (
        <>
          <Action
            icon="create-outline"
            label={t('chat.restoreQueued')}
            onPress={() => void editQueued(chat, message)}
          />
          <Action
            icon="close"
            label={t('chat.queueRemove')}
            onPress={() => void removeQueued(chat, message)}
          />
        </>
      )}
    </View>
  );
}

type ActionProps = {
  icon: ComponentProps<typeof Ionicons>['name'];
  label: string;
  hint?: string;
  onPress: () => void;
};

/**
 * The icon has no visible caption, so `label` is what a screen reader announces.
 */
function Action({ icon, label, hint, onPress }: ActionProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel={label}
      accessibilityHint={hint}
      rippleBorderless
      onPress={onPress}
      style={styles.action}
    >
      <Ionicons name={icon} size={18} color={colors.textDim} />
    </Touchable>
  );
}

/**
 * The tray scrolls once its rows need more than the maximum height. Each action is 40 by 44 around
 * an icon of 18, which makes it easier to hit.
 */
const styles = StyleSheet.create({
  tray: {
    flexGrow: 0,
    // On a small phone with an open keyboard, the tray shrinks before the input does.
    flexShrink: 1000,
    minHeight: 52,
    maxHeight: 192,
    marginBottom: space.sm,
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
  },
  rows: { gap: space.xs, paddingVertical: space.xs },
  row: { flexDirection: 'row', alignItems: 'center', paddingLeft: space.lg },
  texts: { flex: 1, minWidth: 0, paddingVertical: space.xs, paddingLeft: space.sm, gap: 2 },
  state: { fontSize: 12, lineHeight: 16 },
  action: {
    width: 40,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
  },
});
