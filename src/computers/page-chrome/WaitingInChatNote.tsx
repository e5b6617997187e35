/*
 * Tells in a dock pill that the user is needed, and leaves opening the chat to the caller.
 */
import { useTranslation } from '@/i18n/translation';
import { DockPill } from './ComputerDock';

export function WaitingInChatNote({ onShowChat }: { onShowChat: () => void }) {
  const { t } = useTranslation();
  return (
    <DockPill
      tone="attention"
      label={t('computer.statusNeedYou')}
      actionLabel={t('settings.storageOpenChat')}
      onAction={onShowChat}
    />
  );
}
