import { StyleSheet, View } from 'react-native';
import { accountName } from '@/api/records/people';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { useRoom } from '@/rooms/RoomContext';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { type ConfirmAction, ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { closeForward, forwardTo, loadRecipients, type Recipient } from './forwardMessages';

const LIST_HEIGHT = 380;

export function ForwardDialog() {
  const room = useRoom();
  const { t } = useTranslation();
  const { forwardTitle } = useCopy(ROOM_COPY);
  const job = room.forward.use();
  const isInFront = room.isFocused.use();
  const close = () => closeForward(room);
  const retry = () => {
    if (job?.state === 'loadFailed') void loadRecipients(room);
    else if (job?.target) void forwardTo(room, job.target);
  };
  const hasFailed = job?.state === 'loadFailed' || job?.state === 'sendFailed';
  const actions: ConfirmAction[] = [
    { label: t('common.cancel'), onPress: close, disabled: job?.state === 'sending' },
  ];
  if (hasFailed) actions.push({ label: t('common.retry'), onPress: retry, primary: true });
  return (
    <ConfirmSheet
      visible={job !== null && isInFront}
      title={forwardTitle}
      error={hasFailed ? t(job.state === 'loadFailed' ? 'common.loadFailed' : 'chat.forwardFailed') : null}
      bodyMaxHeight={LIST_HEIGHT}
      actions={actions}
      onClose={close}
    >
      <Recipients />
    </ConfirmSheet>
  );
}

function Recipients() {
  const room = useRoom();
  const { forwardNobody } = useCopy(ROOM_COPY);
  const job = room.forward.use();
  if (!job || job.state === 'loadFailed') return null;
  if (!job.recipients) {
    return (
      <View style={styles.note}>
        <Spinner />
      </View>
    );
  }
  if (!job.recipients.length) {
    return <EmptyNote text={forwardNobody} />;
  }
  return job.recipients.map((one) => <Choice key={one.room_id || one.user_id} recipient={one} />);
}

function Choice({ recipient }: { recipient: Recipient }) {
  const room = useRoom();
  const { colors, font } = useTheme();
  const { name } = recipient;
  const userName = accountName(recipient);
  const isSending = room.forward.use((job) => job?.state === 'sending');
  const isTarget = room.forward.use((job) => job?.target === recipient);
  const isOther = room.forward.use((job) => job?.target != null && job.target !== recipient);
  return (
    <Touchable
      disabled={isSending || isOther}
      accessibilityState={{ disabled: isSending || isOther, busy: isSending && isTarget }}
      onPress={() => void forwardTo(room, recipient)}
      style={[styles.choice, isOther && styles.off]}
    >
      <PersonAvatar name={name} avatar={recipient.avatar} size={34} />
      <View style={styles.person}>
        <Text numberOfLines={1} style={[font.body, { color: colors.text }]}>
          {name}
        </Text>
        {!!userName && (
          <Text numberOfLines={1} style={font.label}>
            {userName}
          </Text>
        )}
      </View>
      {isSending && isTarget && <Spinner />}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  note: { minHeight: 64, alignItems: 'center', justifyContent: 'center' },
  choice: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.xs,
  },
  person: { flex: 1 },
  off: { opacity: 0.45 },
});
