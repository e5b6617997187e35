/*
 * Renders the button that asks for a new code. It is disabled during a running attempt and also
 * while the countdown is above zero, when its label shows the seconds left.
 */
import { useTranslation } from '@/i18n/translation';
import { TextButton } from './TextButton';
import type { useContactChange } from './useContactChange';

type ResendButtonProps = {
  contactChange: Pick<ReturnType<typeof useContactChange>, 'busy' | 'secondsToResend' | 'resend'>;
};

export function ResendButton({ contactChange: { busy, secondsToResend, resend } }: ResendButtonProps) {
  const { t } = useTranslation();
  const waits = secondsToResend > 0;
  return (
    <TextButton
      label={waits ? t('security.resendCountdown', { seconds: secondsToResend }) : t('security.resend')}
      disabled={busy || waits}
      onPress={resend}
    />
  );
}
