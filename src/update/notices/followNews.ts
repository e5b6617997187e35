import { router } from 'expo-router';
import type { WhatsNewItem } from '@/api/endpoints/devices/appReleases';
import { openNewChatWith } from '@/chat/requests/chatRoutes';
import { asHref, openAppSection } from '@/navigation/openRoutes';

export function followNews({ cta, prompt }: WhatsNewItem) {
  if (cta === 'works') openAppSection('/(tabs)/apps');
  else if (cta === 'invite') router.push(asHref('/invite'));
  else openNewChatWith({ createPrefill: prompt ?? '' });
}
