import { useLayoutEffect } from 'react';
import { openPickerFromAt, selectAtItem } from '@/chat/draft/atMenuActions';
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { useCallPlace } from '@/chat/voice/callPlace';
import { ComposerAtMenu } from '@/composer/at-menu/ComposerAtMenu';
import { useAtMenu } from '@/composer/at-menu/useAtMenu';
import { useAtMenuKeys } from '@/composer/at-menu/useAtMenuKeys';
import { isGuestRole } from '@/sharing/membership/chatPeople';

const MAX_HEIGHT = 252;

export function ChatAtMenu() {
  const chat = useChat();
  const isGuest = chat.memberRole.use(isGuestRole);
  const isWithBots = chat.record.use(isBotChat);
  const isPicking = chat.composerPage.use((page) => page === 'skills' || page === 'connectors');
  const isRecording = chat.takePhase.use((phase) => phase !== 'idle');
  const isSpeaking = useCallPlace(chat) === 'here' || isRecording;
  // Empty without an "@", so that typing doesn't redraw the menu.
  const text = chat.draft.use(({ text: typed }) => (/[@＠]/.test(typed) ? typed : ''));
  const caret = chat.composerCaret.use((at) => (text ? at : null));
  const scenario = chat.draft.use((draft) => draft.scenario);
  const connectors = chat.draft.use((draft) => draft.mentionChips);
  const skill = chat.draft.use((draft) => draft.skill?.id);
  const openMenu = useAtMenu({
    text,
    caret,
    enabled: !isGuest && !isWithBots && !isPicking && !isSpeaking,
    selectedScenario: scenario,
    selectedConnectorIds: connectors.map(({ id }) => id),
    selectedSkillId: skill,
  });
  const { activeKey, onKeyPress } = useAtMenuKeys(openMenu, (item) => selectAtItem(chat, item));
  useLayoutEffect(() => {
    chat.atMenuKeys = openMenu ? onKeyPress : undefined;
  });
  return (
    openMenu && (
      <ComposerAtMenu
        menu={openMenu.menu}
        maxHeight={MAX_HEIGHT}
        activeKey={activeKey}
        onSelect={(item) => selectAtItem(chat, item)}
        onOpenPicker={(kind) => openPickerFromAt(chat, kind)}
      />
    )
  );
}
