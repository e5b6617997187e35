import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { askToDelete } from '@/rooms/actions/messageActions';
import { useRoom } from '@/rooms/RoomContext';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { selectedMessages } from './roomSelection';

/** What can be done with the selected messages. It stands where the composer was. */
export function RoomSelectionBar() {
  const room = useRoom();
  const { t } = useTranslation();
  const { msgDelete } = useCopy(ROOM_COPY);
  const { colors } = useTheme();
  const isEmpty = room.selectedIds.use((ids) => !ids?.size);
  const deleteSelected = () => {
    const ids = selectedMessages(room).map(({ id }) => id);
    if (ids.length) askToDelete(room, ids);
  };
  return (
    <View style={[styles.bar, { borderTopColor: colors.border }]}>
      <PillButton
        primary
        label={t('chat.share')}
        disabled={isEmpty}
        onPress={() => room.sheet.set({ kind: 'share' })}
      />
      <PillButton label={msgDelete} disabled={isEmpty} onPress={deleteSelected} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    justifyContent: 'center',
    gap: space.md,
    paddingVertical: space.md,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
