import { useThreadFacts } from '@/chat/conversation/threadFacts';
import { useCanAddPeople } from '@/chat/conversation/useCanAddPeople';
import { openFind } from '@/chat/find/findState';
import { useChatFiles } from '@/chat/menus/chatFiles';
import { CLEAR_COPY } from '@/chat/menus/clearHistory';
import { useChat } from '@/chat/state/ChatContext';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import type { ChatSheet } from '@/chat/state/openSheets';
import { useIsLive } from '@/chat/state/run';
import { DOCUMENT_ICON } from '@/files/cards/FileCardRow';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { PIN_ICON, UNPIN_ICON } from '@/ui/icons/menuIcons';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { UPLOADED_COPY, uploadsIn } from './UploadedFiles';
import { useThreadChange } from './useThreadChange';

export function MoreMenu() {
  const chat = useChat();
  const { t } = useTranslation();
  const clearCopy = useCopy(CLEAR_COPY);
  const anchor = chat.moreMenuAnchor.use();
  const isNew = chat.conversationId.use((id) => id === NEW_CHAT);
  const isGuest = chat.memberRole.use(isGuestRole);
  const isClearing = chat.clearingChat.use();
  const isLive = useIsLive(chat);
  const buildRunning = chat.runningBuilds.use((builds) => builds.size > 0);
  const project = chat.projectChip.use();
  const { thread, name, isAssistantThread, incognito, keptAtMainland } = useThreadFacts();
  const { hasChatFiles, openChatFiles } = useChatFiles();
  const uploadedCopy = useCopy(UPLOADED_COPY);
  const hasUploads = chat.chatRows.use((rows) => incognito && uploadsIn(rows).length > 0);
  const canAddPeople = useCanAddPeople();
  const { togglePin, moveToProject } = useThreadChange();

  const openSheetAfterMenu = (sheet: ChatSheet) => () => afterSheetClose(() => chat.openSheet.set(sheet));
  const pin: MenuItem = {
    label: t(thread.pinned ? 'messages.unpinThread' : 'messages.pinThread'),
    icon: thread.pinned ? UNPIN_ICON : PIN_ICON,
    onPress: togglePin,
  };
  const search: MenuItem = {
    label: t('messages.searchThread'),
    icon: 'search-outline',
    // The closing menu would take the focus from the search field.
    onPress: () => afterSheetClose(() => openFind(chat)),
  };
  const files: MenuItem = {
    label: t('fileCard.files'),
    icon: DOCUMENT_ICON,
    onPress: () => afterSheetClose(openChatFiles),
  };
  const leave: MenuItem = {
    label: t('chatMembers.leave'),
    icon: 'exit-outline',
    destructive: true,
    onPress: openSheetAfterMenu('leaving'),
  };
  const standardItems: (MenuItem | false)[] = [
    canAddPeople && {
      label: t('chatMembers.addPeople'),
      icon: 'person-add-outline',
      onPress: openSheetAfterMenu('add people'),
    },
    !isNew &&
      !keptAtMainland && {
        label: t(project ? 'projects.changeProject' : 'projects.addToProject'),
        icon: 'folder-outline',
        onPress: openSheetAfterMenu('projects'),
      },
    !isNew &&
      !keptAtMainland &&
      project !== null && {
        label: t('projects.removeFromProject'),
        icon: 'folder-open-outline',
        onPress: () => moveToProject(null),
      },
    !isNew && !isAssistantThread && pin,
    !isNew && { label: t('common.rename'), icon: 'pencil-outline', onPress: openSheetAfterMenu('rename') },
    search,
    hasChatFiles && files,
    isAssistantThread && {
      label: isClearing ? clearCopy.clearing : clearCopy.menu,
      icon: 'trash-outline',
      destructive: true,
      disabled: isClearing || isLive || buildRunning,
      onPress: openSheetAfterMenu('clearing'),
    },
    !isNew &&
      !isAssistantThread && {
        label: t('messages.deleteThread'),
        icon: 'trash-outline',
        destructive: true,
        onPress: openSheetAfterMenu('deletion'),
      },
  ];
  const uploads: MenuItem = {
    label: uploadedCopy.title,
    icon: 'attach-outline',
    onPress: openSheetAfterMenu('uploads'),
  };
  const guestItems = [pin, search, hasChatFiles && files, leave];
  // Incognito chats aren't stored, so they can't be renamed, pinned or moved.
  const incognitoItems = [search, hasChatFiles && files, hasUploads && uploads];
  const items = (isGuest ? guestItems : incognito ? incognitoItems : standardItems).filter(
    (item) => item !== false,
  );
  return (
    <SheetMenu
      visible={anchor !== null}
      anchor={anchor}
      align="end"
      caption={name}
      items={items}
      onClose={() => chat.moreMenuAnchor.set(null)}
    />
  );
}
