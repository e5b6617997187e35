import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { GateHeading } from './GateHeading';

/**
 * Shown after the number was verified, e.g. to explain why it brought no free credits. The action that needed
 * the number continues afterwards.
 */
export function GateNotice({ text, onContinue }: { text: string; onContinue: () => void }) {
  const { t } = useTranslation();
  return (
    <>
      <GateHeading title={t('phoneGate.verified')} text={text} />
      <AccountButton label={t('phoneGate.continue')} onPress={onContinue} />
    </>
  );
}
