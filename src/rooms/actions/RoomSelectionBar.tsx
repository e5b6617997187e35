import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { useRoom } from '@/rooms/RoomContext';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { selectedMessages, useSelectedCount } from '@/rooms/selection/roomSelection';
import { PillButton } from '@/ui/controls/PillButton';
import { SelectionToolbar } from '@/ui/selection/SelectionToolbar';
import { askToDelete } from './messageActions';

export function RoomSelectionBar() {
  const room = useRoom();
  const { t } = useTranslation();
  const { msgDelete } = useCopy(ROOM_COPY);
  const isEmpty = useSelectedCount(room) === 0;
  const deleteSelected = () => {
    const ids = selectedMessages(room).map(({ id }) => id);
    if (ids.length) askToDelete(room, ids);
  };
  return (
    <SelectionToolbar>
      <PillButton
        primary
        label={t('chat.share')}
        disabled={isEmpty}
        onPress={() => room.sheet.set({ kind: 'share' })}
      />
      <PillButton label={msgDelete} disabled={isEmpty} onPress={deleteSelected} />
    </SelectionToolbar>
  );
}
