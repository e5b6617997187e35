import { StyleSheet, View } from 'react-native';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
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
  const { colors } = useTheme();
  return (
    <SettingsGroup>
      <View
        {...arrowKeys}
        accessibilityRole="radiogroup"
        accessibilityLabel={t('autoReview.cloudMode')}
        style={[styles.options, disabled && styles.disabled]}
      >
        {CLOUD_MODES.map((option) => {
          const checked = option === mode;
          return (
            <Touchable
              key={option}
              accessibilityRole="radio"
              accessibilityState={{ checked, disabled }}
              disabled={disabled}
              onPress={() => onChange(option)}
              style={[styles.option, checked && { backgroundColor: colors.ink }]}
            >
              <Text style={[styles.label, { color: checked ? colors.onInk : colors.text }]}>
                {t(LABELS[option])}
              </Text>
            </Touchable>
          );
        })}
      </View>
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({
  options: { flexDirection: 'row', gap: 4, padding: 4 },
  disabled: { opacity: 0.6 },
  option: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    paddingVertical: 8,
    borderRadius: radius.md,
  },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '500', textAlign: 'center' },
});
