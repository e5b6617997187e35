/*
 * Asks the user to confirm before they leave a chat; the leaving itself is up to the caller's
 * `onLeave`.
 */
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

const COPY = {
  'zh-CN': { title: '退出这个对话？', note: '只有所有者能再次添加你。' },
  'zh-TW': { title: '離開這個對話？', note: '只有擁有者能再次加入你。' },
  en: { title: 'Leave this chat?', note: 'Only its owner can add you again.' },
};

type LeaveChatSheetProps = { visible: boolean; name: string; onClose: () => void; onLeave: () => void };

export function LeaveChatSheet({ visible, name, onClose, onLeave }: LeaveChatSheetProps) {
  const { t } = useTranslation();
  const copy = useCopy(COPY);
  // `filter(Boolean)` drops an empty name, so that the message is then the note alone and doesn't
  // begin with a blank line.
  return (
    <ConfirmSheet
      visible={visible}
      title={copy.title}
      message={[name, copy.note].filter(Boolean).join('\n')}
      confirmLabel={t('chatMembers.leave')}
      onClose={onClose}
      onConfirm={onLeave}
    />
  );
}
