import { useQuery, useQueryClient } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Lets the user tell the others in a bot chat that a message was seen. */
export function BotConfirm({ messageId }: { messageId: string }) {
  const chat = useChat();
  const client = useQueryClient();
  const { t } = useTranslation();
  const { colors, ui } = useTheme();
  const conversationId = chat.conversationId.use();
  const { busy, run } = useOneAtATime();
  const queryKey = ['bot-acks', conversationId] as const;
  const { data: botAcks } = useQuery({ queryKey, queryFn: () => api.botAcknowledgements(conversationId) });
  const isConfirmed = botAcks?.message_ids?.includes(messageId) ?? false;

  const acknowledgeMessage = () =>
    run(async () => {
      await api.acknowledgeBotMessage(conversationId, messageId, !isConfirmed);
      await client.refetchQueries({ queryKey });
    }).catch(() => chat.surroundings.toast.show(t('common.saveFailed'), 'error'));
  const color = isConfirmed ? colors.selected : colors.textDim;
  return (
    <View style={styles.line}>
      <Touchable
        hitSlop={8}
        disabled={busy}
        accessibilityState={{ selected: isConfirmed, disabled: busy }}
        onPress={acknowledgeMessage}
        style={[styles.chip, { borderColor: colors.borderHi }, busy && ui.btnDisabled]}
      >
        {isConfirmed && <Ionicons name="checkmark" size={14} color={color} />}
        <Text style={[styles.label, { color }]}>
          {t(isConfirmed ? 'botInbox.confirmed' : 'botInbox.confirm')}
        </Text>
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row' },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: space.md,
    paddingVertical: space.xs,
    borderRadius: radius.pill,
    borderWidth: StyleSheet.hairlineWidth,
  },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
