/*
 * Shows the settings rows that lead to the legal texts, the service status and, where the store
 * allows it, the page for rating the app.
 */
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { useToast } from '@/ui/notices/useToast';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { canRateInStore, openStoreReviewPage, rateAppLabel } from './storeReview';

export function AboutCard() {
  const { t, i18n } = useTranslation();
  const toast = useToast();
  // The store page reports failure by its result, and the toast is then the only sign that the tap
  // had no effect.
  const rate = async () => {
    if (!(await openStoreReviewPage())) toast.show(t('errors.generic'), 'error');
  };
  // One row is marked `last` in either case: the rating if there is one, otherwise the service
  // status.
  return (
    <>
      <SettingsLabel>{t('settingsHome.about')}</SettingsLabel>
      <SettingsGroup>
        <SettingsRow
          icon="shield-checkmark-outline"
          label={t('settings.privacyAndTerms')}
          onPress={() => pushPage('/privacy-and-terms')}
        />
        <SettingsRow
          icon="pulse-outline"
          label={t('settings.serviceStatus')}
          onPress={() => pushPage('/legal?doc=status')}
          last={!canRateInStore}
        />
        {canRateInStore && (
          <SettingsRow icon="star-outline" label={rateAppLabel(i18n.language)} onPress={rate} last />
        )}
      </SettingsGroup>
    </>
  );
}
