import type { WhatsNewItem } from '@/api/endpoints/devices/appReleases';
import { openNewChatWith } from '@/chat/requests/chatRoutes';
import { openAppSection, pushPage } from '@/navigation/openRoutes';

/** Opens the page that an item presents, or a new chat with the item's example text. */
export function openNewsItem({ cta, prompt }: WhatsNewItem) {
  if (cta === 'works') openAppSection('/(tabs)/files');
  else if (cta === 'invite') pushPage('/invite');
  else openNewChatWith({ createPrefill: prompt ?? '' });
}
