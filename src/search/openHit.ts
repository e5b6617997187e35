/*
 * Opens whatever a search found, each kind on its own page or viewer. Chats go through
 * `openChatHit`, which takes the query along; the other kinds go through the function from
 * `useOpenHit`. Most open at once, but a friend's room has to be looked up first, so that hook
 * also tells whose room is being opened.
 */
import { useNavigation } from 'expo-router';
import type { Friend } from '@/api/endpoints/people/friends';
import type { Conversation } from '@/api/records/conversation';
import { libraryFilePreview } from '@/files/libraryFilePreview';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { openSearchChat, pushPage } from '@/navigation/openRoutes';
import { useFriendRoomId } from '@/people/useOpenFriendRoom';
import { keyboard } from '@/platform/screen/keyboard';
import { openApp } from '@/render/cards/openApp';
import { openConnectorPage, openSkillPage } from '@/skills/openPages';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { useToast } from '@/ui/notices/useToast';
import type { SearchHit } from './ranking';

export function openChatHit(hit: Conversation, query: string) {
  keyboard.dismiss();
  // If only the title matches, searching the messages would load the whole chat for nothing.
  const matchesOnlyTitle = !(hit.message_id || hit.locate || hit.excerpt || hit.snippet);
  // The empty query stands for a match in the title alone: a hit with neither a message, a place
  // nor a text opens the chat without a search in it.
  openSearchChat({ ...hit, kind: hit.kind ?? 'chat' }, matchesOnlyTitle ? '' : query);
}

function useOpenFriend() {
  const { t } = useTranslation();
  const toast = useToast();
  const { isFocused } = useNavigation();
  const roomWith = useFriendRoomId();
  const { running: openingFriend, run } = useOneAtATime<string>();

  // The friend's id is passed along with the task, so that the list can compare `openingFriend`
  // with it and show the spinner in the right row.
  const openFriend = (friend: Friend) =>
    run(async () => {
      const rid = await roomWith(friend);
      const params = { rid: rid ?? '', title: friend.name ?? '' };
      // Without a room id no page is opened. The empty string above only satisfies the type.
      if (rid) pushPage({ pathname: '/search-room/[rid]', params });
    }, friend.user_id).catch(() => {
      // The lookup may fail after the user has left the page, where the message would make no
      // sense.
      if (isFocused()) toast.show(t('common.error'), 'error');
    });
  return { openingFriend, openFriend };
}

export function useOpenHit() {
  const viewer = useAttachmentViewer();
  const { openingFriend, openFriend } = useOpenFriend();

  const openHit = (hit: SearchHit) => {
    // Dismissed first for all kinds, so the keyboard doesn't stay over the page or viewer that
    // opens.
    keyboard.dismiss();
    switch (hit.kind) {
      case 'project':
        return pushPage({ pathname: '/project/[id]', params: { id: hit.item.id } });
      case 'file': {
        const { mime_type: mime, modified, size } = hit.item;
        return viewer.open(libraryFilePreview({ fileId: hit.fileId, name: hit.title, mime, modified, size }));
      }
      case 'work':
        return openApp({ url: hit.item.app_url ?? '', title: hit.title, id: hit.item.id });
      case 'skill':
        return openSkillPage(hit.item.id);
      case 'connector':
        return openConnectorPage(hit.item.id);
      case 'friend':
        // The promise can be dropped, because `openFriend` catches its own errors.
        return void openFriend(hit.item);
      case 'routine':
        return pushPage({ pathname: '/today-tasks', params: { taskId: hit.item.id } });
    }
  };
  return { openingFriend, openHit };
}
