/*
 * Lists the features that have a settings page of their own. `featureRows` decides on the rows
 * from what the device, the server and the user's rights allow; this component adds the labels and
 * opens the pages.
 */
import { useComputersCopy } from '@/computers/computersCopy';
import { modelKeysCopy } from '@/conversations/model-keys/modelKeysCopy';
import { useModelKeys } from '@/conversations/model-keys/useModelKeys';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { pushPage } from '@/navigation/openRoutes';
import { useRefetchOnFocus } from '@/navigation/useRefetchOnFocus';
import { voiceCallSupported } from '@/platform/sound/callSound';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { adminCapabilitiesQuery, useMayViewUsage } from '@/usage/operations/adminCapabilities';
import { ADMIN_COPY } from '@/usage/operations/adminCopy';
import { VIDEO_COPY } from '@/voice/avatars/videoCopy';
import { useVideoCallOffered } from '@/voice/call/callConfig';
import { VOICE_SETTINGS_COPY } from '@/voice/VoiceSettingsScreen';
import { type FeatureName, featureRows } from './settingsRows';

export function FeaturesCard({ userId, first }: { userId: string; first: boolean }) {
  const { t, i18n } = useTranslation();
  // The record needs an entry for each `FeatureName`, so a new feature without a label doesn't
  // compile. Several labels come from hooks, so all are looked up at each render, even for rows
  // that aren't shown.
  const labels: Record<FeatureName, string> = {
    memory: t('settings.memory'),
    voice: useCopy(VOICE_SETTINGS_COPY).title,
    avatars: useCopy(VIDEO_COPY).avatars,
    computers: useComputersCopy().computers,
    modelKeys: modelKeysCopy(i18n.language).title,
    operations: useCopy(ADMIN_COPY).title,
  };
  useRefetchOnFocus(adminCapabilitiesQuery(userId).queryKey);
  const { enabled, query } = useModelKeys();
  // `ownKeys` has three states: undefined means that the answer is still loading, which
  // `featureRows` can tell apart from a plain no.
  const rows = featureRows({
    calls: voiceCallSupported(),
    videoCalls: useVideoCallOffered(userId),
    ownKeys: query.isLoading ? undefined : enabled,
    operations: useMayViewUsage(userId),
  });
  // A row that isn't offered stays visible but disabled. The number of rows varies, so the last
  // one is found by its index.
  return (
    <>
      <SettingsLabel first={first}>{t('settingsHome.features')}</SettingsLabel>
      <SettingsGroup>
        {rows.map(({ name, icon, page, isOffered }, index) => (
          <SettingsRow
            key={name}
            last={index === rows.length - 1}
            icon={icon}
            label={labels[name]}
            disabled={!isOffered}
            onPress={() => pushPage(page)}
          />
        ))}
      </SettingsGroup>
    </>
  );
}
