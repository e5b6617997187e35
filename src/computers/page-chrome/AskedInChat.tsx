import { useTranslation } from '@/i18n/translation';
import { DockPill } from './ComputerDock';

/** Who watches the assistant work hears that it waits for them, and gets to its question. */
export function AskedInChat({ onShowChat }: { onShowChat: () => void }) {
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
