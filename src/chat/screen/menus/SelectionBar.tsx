import { copySelected, exitSelecting } from '@/chat/menus/selectedMessages';
import { shareSelected } from '@/chat/menus/shareMessages';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { SelectionToolbar } from '@/ui/selection/SelectionToolbar';

export function SelectionBar() {
  const chat = useChat();
  const { t } = useTranslation();
  const isEmpty = chat.selectedRowKeys.use((keys) => !keys?.size);
  return (
    <SelectionToolbar>
      <PillButton primary label={t('chat.share')} disabled={isEmpty} onPress={() => shareSelected(chat)} />
      <PillButton label={t('chat.copy')} disabled={isEmpty} onPress={() => void copySelected(chat)} />
      <PillButton label={t('chat.selectCancel')} onPress={() => exitSelecting(chat)} />
    </SelectionToolbar>
  );
}
