import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { CROSS_SITE_DISCLOSURE, type CrossSiteConsent } from '@/api/endpoints/account/consents';
import { appSiteOn } from '@/api/origins/networkHints';
import { useTranslation } from '@/i18n/translation';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { useToast } from '@/ui/notices/useToast';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { type CrossSiteScope, changeCrossSite, readCrossSite } from '../cross-site/crossSiteConsent';

/**
 * Whether chats stored in the mainland region may be used abroad. Renders nothing for accounts without this
 * choice.
 */
export function CrossSiteSetting({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const toast = useToast();
  const [consent, setConsent] = useState<CrossSiteConsent | null>(null);
  const { busy, run } = useOneAtATime();

  useEffect(() => {
    if (!appSiteOn()) return;
    let isUnmounted = false;
    readCrossSite(ownerId).then(
      (answer) => isUnmounted || setConsent(answer),
      () => {},
    );
    return () => {
      isUnmounted = true;
    };
  }, [ownerId]);

  if (!consent?.available && !consent?.can_withdraw) return null;
  const { available, can_withdraw: isAllowed, media_granted, media_version } = consent;
  const offersMedia = available && isAllowed && !media_granted && media_version === CROSS_SITE_DISCLOSURE;

  const change = (grant: boolean, scope?: CrossSiteScope) =>
    run(async () => setConsent((await changeCrossSite(ownerId, grant, scope)) ?? consent)).catch(() =>
      toast.show(t('settings.aiDataSharingFailed'), 'error'),
    );

  return (
    <SettingsGroup style={styles.group}>
      <SettingsRow
        label={t('settings.crossSiteLabel')}
        value={t(isAllowed ? 'settings.aiDataSharingRevoke' : 'settings.aiDataSharingNotAllowed')}
        busy={busy}
        disabled={busy}
        onPress={() => change(!isAllowed)}
        last={!offersMedia}
      />
      {offersMedia && (
        <SettingsRow
          label={t('settings.crossSiteRelayLabel')}
          value={t('settings.aiDataSharingNotAllowed')}
          disabled={busy}
          onPress={() => change(true, 'media')}
          last
        />
      )}
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({ group: { marginTop: 22 } });
