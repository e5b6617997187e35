/*
 * Draws the switches above an account's or a project's memory. Their values come straight from the
 * query's data, with no state of their own, so a switch shows a change once that data has it.
 * Changes go to `memory`, except the two that need a question first, which are left to the
 * caller's callbacks.
 */
import { useTranslation } from '@/i18n/translation';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import type { OpenMemory } from './useMemory';

type SwitchesProps = { memory: OpenMemory; disabled: boolean };

type SwitchRowProps = {
  label: string;
  hint: string;
  value: boolean;
  disabled: boolean;
  onChange: (value: boolean) => void;
  last: boolean;
};

/**
 * The label is also the switch's accessible name, since the switch itself contains no text.
 */
const SwitchRow = ({ label, hint, value, disabled, onChange, last }: SwitchRowProps) => (
  <SettingsRow
    label={label}
    detail={hint}
    last={last}
    trailing={
      <AppSwitch accessibilityLabel={label} value={value} disabled={disabled} onValueChange={onChange} />
    }
  />
);

/**
 * Switching on takes effect directly; switching off only calls back, so that the page can ask
 * first.
 */
export function AccountSwitches({
  memory,
  disabled,
  onTurnOff,
  onForgetSensitive,
}: SwitchesProps & { onTurnOff: () => void; onForgetSensitive: () => void }) {
  const { t } = useTranslation();
  const { data, isFetching } = memory.query;
  // Without data, the row has no switch rather than one with a guessed value.
  if (!data) {
    return (
      <SettingsGroup>
        <SettingsRow label={t('memory.enable')} busy={isFetching} last />
      </SettingsGroup>
    );
  }
  // A missing value counts as off. The same holds for `sensitive`, whose switch keeps showing its
  // value while memory is paused but can't be used.
  const enabled = data.enabled === true;
  return (
    <SettingsGroup>
      <SwitchRow
        label={t('memory.enable')}
        hint={t(enabled ? 'memory.enableHint' : 'memory.pausedHint')}
        value={enabled}
        disabled={disabled}
        onChange={(on) => (on ? void memory.setEnabled(true) : onTurnOff())}
        last={false}
      />
      <SwitchRow
        label={t('memory.sensitive')}
        hint={t('memory.sensitiveHint')}
        value={data.sensitive === true}
        disabled={disabled || !enabled}
        onChange={(on) => (on ? void memory.setSensitive(true) : onForgetSensitive())}
        last
      />
    </SettingsGroup>
  );
}

export function ProjectSwitches({ memory, disabled }: SwitchesProps) {
  const { t } = useTranslation();
  const { data, isFetching } = memory.query;
  if (!data) return <SettingsFeedback loading={isFetching} />;
  const paused = data.enabled !== true;
  // With shared memory that isn't paused, neither row below would appear, so the group is left
  // out.
  if (!memory.scopeProjectId && !paused) return null;
  // Here a missing value counts as on: only an explicit `false` turns it off.
  const usesAccount = data.use_account_memory !== false;
  return (
    <SettingsGroup>
      {memory.scopeProjectId && (
        <SwitchRow
          label={t('projects.useAccountMemory')}
          hint={t(usesAccount ? 'projects.useAccountMemoryOn' : 'projects.useAccountMemoryOff')}
          value={usesAccount}
          disabled={disabled}
          onChange={(use) => void memory.setUseAccountMemory(use)}
          last={!paused}
        />
      )}
      {paused && <SettingsRow label={t('memory.pausedHint')} last />}
    </SettingsGroup>
  );
}
