import { useRouter } from 'expo-router';
import { useAuth } from '@/auth/AuthProvider';
import { useComputersCopy } from '@/computers/computersCopy';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { asHref } from '@/navigation/openRoutes';
import { voiceCallSupported } from '@/platform/sound/callSound';
import type { IconName } from '@/ui/icons/Ionicons';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { VIDEO_COPY } from '@/voice/avatars/videoCopy';
import { useVideoCallAllowed } from '@/voice/call/callConfig';
import { VOICE_SETTINGS_COPY } from '@/voice/VoiceSettingsScreen';

type Section = { icon: IconName; label: string; page: string };

/** The parts of the app that have settings of their own. */
export function FeaturesCard({ first }: { first: boolean }) {
  const { t } = useTranslation();
  const router = useRouter();
  const { computers } = useComputersCopy();
  const voice = useCopy(VOICE_SETTINGS_COPY).title;
  const avatar = useCopy(VIDEO_COPY).avatars;
  const hasVideoCalls = useVideoCallAllowed(useAuth().user?.id ?? '');
  const sections: Section[] = [
    { icon: 'lucide:brain', label: t('settings.memory'), page: '/memory' },
    { icon: 'desktop-outline', label: computers, page: '/computers' },
  ];
  if (voiceCallSupported()) {
    sections.push({ icon: 'mic-outline', label: voice, page: '/voice-settings' });
  }
  if (hasVideoCalls) sections.push({ icon: 'person-outline', label: avatar, page: '/avatar-settings' });
  return (
    <>
      <SettingsLabel first={first}>{t('settingsHome.features')}</SettingsLabel>
      <SettingsGroup>
        {sections.map(({ icon, label, page }) => (
          <SettingsRow
            key={page}
            last={page === sections.at(-1)?.page}
            icon={icon}
            label={label}
            onPress={() => router.push(asHref(page))}
          />
        ))}
      </SettingsGroup>
    </>
  );
}
