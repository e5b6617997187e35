import { useTranslation } from '@/i18n/translation';
import { DockPill } from './ComputerDock';

/** Tells a user who watches the assistant that it is waiting for an answer, and leads to the question. */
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
