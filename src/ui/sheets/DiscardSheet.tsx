/*
 * Asks before discarding, with the destructive tone that `ConfirmSheet` uses by default; on
 * confirmation, `onClose` runs first and then `onDiscard`.
 */
import { useTranslation } from '@/i18n/translation';
import { ConfirmSheet } from './ConfirmSheet';

type DiscardSheetProps = { visible: boolean; onDiscard: () => void; onClose: () => void };

export function DiscardSheet({ visible, onDiscard, onClose }: DiscardSheetProps) {
  const { t } = useTranslation();
  return (
    <ConfirmSheet
      visible={visible}
      title={t('profile.discardTitle')}
      confirmLabel={t('profile.discard')}
      onConfirm={onDiscard}
      onClose={onClose}
    />
  );
}
