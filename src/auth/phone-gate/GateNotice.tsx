/*
 * Shows a message under the "verified" heading. It keeps no state: the button calls `onContinue`,
 * and the parent decides what follows.
 */
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { GateHeading } from './GateHeading';

export function GateNotice({ text, onContinue }: { text: string; onContinue: () => void }) {
  const { t } = useTranslation();
  return (
    <>
      <GateHeading title={t('phoneGate.verified')} text={text} />
      <AccountButton label={t('phoneGate.continue')} onPress={onContinue} />
    </>
  );
}
