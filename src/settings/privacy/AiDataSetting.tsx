import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { waitForRetry } from '@/cache/queryRetries';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/notices/useToast';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsGroup, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { settingsLayout } from '@/ui/pages/SettingsScreen';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { useAiDataConsent } from '../ai-consent/AiDataConsentProvider';

const VALUES: Readonly<Record<'loading' | 'granted' | 'declined', TextKey>> = {
  loading: 'settings.aiDataSharingChecking',
  granted: 'settings.aiDataSharingAllowed',
  declined: 'settings.aiDataSharingNotAllowed',
};

export function AiDataSetting() {
  const { t } = useTranslation();
  const toast = useToast();
  const { status, loadError, checking, busy, requestConsent, revokeConsent, refreshStatus } =
    useAiDataConsent();
  const [withdrawing, setWithdrawing] = useState(false);
  useEffect(() => void refreshStatus(), [refreshStatus]);
  useRetryUntilLoaded(loadError, refreshStatus);

  const withdraw = async () => {
    if (busy) return;
    if (await revokeConsent()) toast.success(t('settings.aiDataSharingRevoked'));
    else toast.show(t('settings.aiDataSharingFailed'), 'error');
  };

  return (
    <>
      <SettingsGroup>
        <SettingsRow
          label={t('settings.aiDataSharing')}
          value={t(loadError ? 'common.loadFailed' : VALUES[status])}
          busy={busy}
          disabled={busy || checking || loadError}
          onPress={() => (status === 'granted' ? setWithdrawing(true) : requestConsent({ phone: false }))}
          last
        />
      </SettingsGroup>
      <SettingsNote>{t('settings.aiDataSharingHint')}</SettingsNote>
      {loadError && (
        <View style={settingsLayout.inset}>
          <SettingsFeedback error={t('common.loadFailed')} onRetry={refreshStatus} retrying={checking} />
        </View>
      )}
      <ConfirmSheet
        visible={withdrawing}
        title={t('settings.aiDataSharingRevokeTitle')}
        message={t('settings.aiDataSharingRevokeConfirm')}
        confirmLabel={t('settings.aiDataSharingRevoke')}
        onConfirm={withdraw}
        onClose={() => setWithdrawing(false)}
      />
    </>
  );
}

function useRetryUntilLoaded(isMissing: boolean, read: () => Promise<void>) {
  useEffect(() => {
    if (!isMissing) return;
    let isWanted = true;
    const run = async () => {
      for (let failures = 1; isWanted; failures += 1) {
        await waitForRetry(failures);
        if (isWanted) await read();
      }
    };
    void run();
    return () => {
      isWanted = false;
    };
  }, [isMissing, read]);
}
