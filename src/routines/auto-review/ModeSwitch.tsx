import { StyleSheet } from 'react-native';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { AccountSegments } from '@/ui/controls/AccountSegments';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { CLOUD_MODES, type CloudMode } from './useApprovalRules';

const LABELS: Readonly<Record<CloudMode, TextKey>> = {
  full: 'autoReview.cloudFull',
  ask: 'autoReview.cloudAsk',
};

type ModeSwitchProps = {
  mode: CloudMode | undefined;
  disabled: boolean;
  onChange: (mode: CloudMode) => void;
};

/** Chooses whether the cloud computer may act without asking. */
export function ModeSwitch({ mode, disabled, onChange }: ModeSwitchProps) {
  const { t } = useTranslation();
  return (
    <SettingsGroup>
      <AccountSegments
        ink
        label={t('autoReview.cloudMode')}
        options={CLOUD_MODES.map((value) => ({ value, label: t(LABELS[value]) }))}
        value={mode}
        onChange={onChange}
        disabled={disabled}
        style={disabled && styles.disabled}
      />
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({ disabled: { opacity: 0.6 } });
