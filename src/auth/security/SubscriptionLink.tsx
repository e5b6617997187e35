/*
 * Renders one settings row that shows the current plan and reports a press. A known `planLabel`
 * wins even while `loading` is true, so the loading text appears only if there is no label; with
 * neither, the value is empty.
 */
import { useTranslation } from '@/i18n/translation';
import { Ionicons } from '@/ui/icons/Ionicons';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SubscriptionLinkProps = { planLabel: string; loading: boolean; onPress: () => void };

export function SubscriptionLink({ planLabel, loading, onPress }: SubscriptionLinkProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <SettingsGroup>
      <SettingsRow
        label={t('billing.planRow')}
        value={planLabel || (loading ? t('common.loading') : '')}
        leading={<Ionicons name="card-outline" size={20} color={colors.menuSecondary} />}
        onPress={onPress}
        last
      />
    </SettingsGroup>
  );
}
