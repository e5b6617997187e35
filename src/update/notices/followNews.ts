import type { WhatsNewItem } from '@/api/endpoints/devices/appReleases';
import { openNewChatWith } from '@/chat/requests/chatRoutes';
import { openAppSection, pushPage } from '@/navigation/openRoutes';

export function followNews({ cta, prompt }: WhatsNewItem) {
  if (cta === 'works') openAppSection('/(tabs)/apps');
  else if (cta === 'invite') pushPage('/invite');
  else openNewChatWith({ createPrefill: prompt ?? '' });
}
