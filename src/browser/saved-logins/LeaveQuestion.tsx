import { useLeaveGuard } from '@/auth/profile/useLeaveGuard';
import { useTranslation } from '@/i18n/translation';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/** Asks before a form is left with what was typed: numbers and passwords are kept nowhere until they are saved. */
export function LeaveQuestion({ isTyped }: { isTyped: boolean }) {
  const { t } = useTranslation();
  const { asking, leave, stay } = useLeaveGuard({ dirty: isTyped, busy: false });
  return (
    <ConfirmSheet
      visible={asking}
      title={t('profile.discardTitle')}
      confirmLabel={t('profile.discard')}
      onConfirm={leave}
      onClose={stay}
    />
  );
}
