import { useEmptyChat } from '@/chat/conversation/emptyChat';
import {
  endIncognitoChat,
  mayBeIncognito,
  toggleIncognito,
  useIncognito,
} from '@/chat/conversation/incognitoChat';
import { closeFind } from '@/chat/find/findInChat';
import { exitSelecting, useSelecting } from '@/chat/menus/selectedMessages';
import { useChat } from '@/chat/state/ChatContext';
import { isContextSheet } from '@/chat/state/chatIdentity';
import { isBotChat } from '@/chat/state/conversationKind';
import { showMoreMenu } from '@/chat/state/openSheets';
import { useHasRows } from '@/chat/transcript/useHasRows';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { keyboard } from '@/platform/screen/keyboard';
import { useBackCloses } from '@/platform/screen/layers';
import { keepFocusWithMouseProps } from '@/ui/controls/menuFocus';
import { Touchable } from '@/ui/controls/Touchable';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { headerDisc } from '@/ui/header/headerDisc';
import { IconButton } from '@/ui/header/IconButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useGoBack } from '@/ui/header/useGoBack';
import { MORE_ICON } from '@/ui/icons/menuIcons';
import { anchorFromEvent } from '@/ui/menu/menuPlacement';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { FindBar } from './FindBar';
import { GhostGlyph } from './GhostGlyph';
import { HeaderTitle } from './HeaderTitle';

export function ChatHeader() {
  const chat = useChat();
  const selecting = useSelecting(chat);
  const finding = chat.find.use(({ isOpen }) => isOpen);
  return (
    <>
      <AndroidBackButton isSearchingOrSelecting={finding || selecting} />
      {finding && <FindBar />}
      {!finding && (selecting ? <SelectedCount /> : <TitleBar />)}
    </>
  );
}

const TitleBar = () => (
  <ScreenHeader
    titleAlign="left"
    center={<HeaderTitle />}
    showBack={false}
    divider={false}
    left={<LeadingButton />}
    right={<TrailingButtons />}
  />
);

function SelectedCount() {
  const { t } = useTranslation();
  const count = useChat().selectedRowKeys.use((keys) => keys?.size ?? 0);
  return <ScreenHeader title={t('chat.selectedCount', { count })} showBack={false} divider={false} />;
}

/** Ends the search or the selection of messages, before the page itself closes. */
function AndroidBackButton({ isSearchingOrSelecting }: { isSearchingOrSelecting: boolean }) {
  const chat = useChat();
  const isInFront = chat.screenFocused.use();
  useBackCloses(isSearchingOrSelecting && isInFront, () => {
    if (chat.find.get().isOpen) closeFind(chat);
    else exitSelecting(chat);
  });
  return null;
}

function LeadingButton() {
  const chat = useChat();
  const { t } = useTranslation();
  const goBack = useGoBack();
  const isWithBots = chat.record.use(isBotChat);
  const leave = (goAway: () => void) => () => {
    keyboard.dismiss();
    goAway();
  };
  const back = leave(goBack);
  if (chat.fromSearch) return <IconButton name="chevron-back" label={t('common.back')} onPress={back} />;
  if (isWithBots) {
    const toBots = leave(() => openAppSection('/(tabs)/bots'));
    return <IconButton name="chevron-back" label={t('botInbox.back')} onPress={toBots} />;
  }
  if (isContextSheet(chat)) {
    return <IconButton name="chevron-down" label={t('common.close')} onPress={back} />;
  }
  return <DrawerButton />;
}

function TrailingButtons() {
  const chat = useChat();
  const { t } = useTranslation();
  const isEmptyChat = useEmptyChat(chat);
  const incognito = useIncognito(chat);
  const hasRows = useHasRows(chat);
  const openNew = () => {
    keyboard.dismiss();
    chat.surroundings.openNewChat();
  };
  // `mayBeIncognito` changes once the chat is created.
  const mayTurnIncognito = chat.createdHere.use(() => mayBeIncognito(chat));
  if (isEmptyChat && mayTurnIncognito) return <IncognitoToggle on={incognito} />;
  return (
    <>
      <IconButton name="create-outline" label={t('messages.newTempChat')} onPress={openNew} />
      <IconButton
        name={MORE_ICON}
        label={t('common.more')}
        onPress={(event) => {
          keyboard.dismiss();
          showMoreMenu(chat, anchorFromEvent(event));
        }}
      />
      {incognito && hasRows && (
        <IconButton name="close" label={t('chat.closeIncognito')} onPress={() => endIncognitoChat(chat)} />
      )}
    </>
  );
}

function IncognitoToggle({ on }: { on: boolean }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Touchable
      {...keepFocusWithMouseProps}
      rippleBorderless
      hitSlop={6}
      accessibilityLabel={t(on ? 'chat.incognitoOff' : 'chat.incognitoToggle')}
      accessibilityState={{ selected: on }}
      onPress={() => toggleIncognito(chat)}
      style={headerDisc(colors)}
    >
      <GhostGlyph color={colors.text} eyes={on ? colors.bg : undefined} />
    </Touchable>
  );
}
