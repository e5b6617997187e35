/*
 * Shows under a message how its sending stands, and draws nothing for a message without a delivery
 * or with an accepted one. Waiting while cut off gives a clock, other unfinished states a spinner,
 * and a failure its reason. Retry hands the same message to deliver again, and the line follows
 * whatever status the message then carries.
 */
import { StyleSheet, View } from 'react-native';
import { useCutOff } from '@/api/connection/connectionStatus';
import { useTranslation } from '@/i18n/translation';
import { roomDeliveryRejection } from '@/rooms/messages/deliveries';
import { areFriends, type RoomMessage } from '@/rooms/messages/roomRecords';
import { useRoom } from '@/rooms/RoomContext';
import { deliver } from '@/rooms/sending/sendMessage';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function DeliveryLine({ message }: { message: RoomMessage }) {
  const room = useRoom();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const isBusy = room.delivering.use();
  const canSend = room.snapshot.use(areFriends);
  const isCutOff = useCutOff();
  const { delivery } = message;
  // React needs the same hooks on each render, so they all run above this first return.
  if (!delivery || delivery.status === 'accepted') return null;
  const text = [font.label, { color: colors.textDim }];
  // Comes before the spinner, which would otherwise also cover a waiting message.
  if (delivery.status === 'waiting' && isCutOff) {
    return (
      <View style={styles.line}>
        <Ionicons name="time-outline" size={16} color={colors.textDim} />
        <Text style={text}>{t('chat.queuedOffline')}</Text>
      </View>
    );
  }
  if (delivery.status !== 'failed') {
    return (
      <View style={styles.line}>
        <Spinner />
        <Text style={text}>{t('roomChat.sending')}</Text>
      </View>
    );
  }
  // A known rejection is shown without a retry. For other error codes the text says the sending is
  // unconfirmed, and friends can try again unless a delivery is running in the room.
  const rejection = roomDeliveryRejection(delivery.errorCode);
  return (
    <View style={styles.line}>
      <Ionicons name="alert-circle-outline" size={16} color={colors.danger} />
      <Text accessibilityLiveRegion="polite" style={[text, styles.reason]}>
        {t(rejection ?? 'roomChat.unconfirmed')}
      </Text>
      {!rejection && canSend && (
        <PillButton
          small
          quiet
          label={t('common.retry')}
          disabled={isBusy}
          onPress={() => void deliver(room, message)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: space.xs,
    paddingTop: space.xs,
  },
  reason: { flexShrink: 1 },
});
