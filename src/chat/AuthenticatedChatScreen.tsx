import { replaceEqualDeep, useQuery } from '@tanstack/react-query';
import { useFocusEffect, useLocalSearchParams, useNavigation } from 'expo-router';
import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { User } from '@/api/session/session';
import { noteConversationVisited } from '@/cache/snapshot/visitedConversations';
import { useSelecting } from '@/chat/menus/selectedMessages';
import { isEmpty } from '@/composer/drafts/draft';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { useThread } from '@/conversations/threads/useThread';
import { isStillLoading } from '@/lib/queryStatus';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { ReadOnlyBar } from '@/sharing/membership/ReadOnlyBar';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { MountWhenIdle } from '@/ui/layout/MountWhenIdle';
import { useInitialLoading } from '@/ui/layout/useInitialLoading';
import { useToast } from '@/ui/notices/useToast';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { enterChat, showConversation } from './chatWork';
import { recordQuery } from './conversation/followConversation';
import { uploadingFiles } from './draft/stagedUploads';
import { exitSelecting } from './menus/selectedMessages';
import { createOpenChat, type OpenChat } from './openChat';
import { useWaitingMessages } from './outbox/chatOutbox';
import { openChatById, openNewChat } from './requests/chatRoutes';
import { ComposerBar } from './screen/composer-bar/ComposerBar';
import { BotAtWork } from './screen/header/BotAtWork';
import { ChatHeader } from './screen/header/ChatHeader';
import { ChatSheets } from './screen/menus/ChatSheets';
import { SelectionBar } from './screen/menus/SelectionBar';
import { ChatMedia } from './screen/transcript/ChatMedia';
import { IncognitoCover } from './screen/transcript/IncognitoCover';
import { TranscriptArea } from './screen/transcript/TranscriptArea';
import { useReadReceipts } from './screen/transcript/useReadReceipts';
import { ChatContext, useChat } from './state/ChatContext';
import { type ChatParameters, NEW_CHAT, readParameters } from './state/chatIdentity';
import { showSheet } from './state/openSheets';
import { useProcessing } from './state/processingFiles';
import { useIsLive } from './state/run';

export type ChatScreenProps = {
  /** The conversation to show instead of the one in the route. */
  forcedId?: string;
  /** Shown as a part of another page, without a margin for the status bar. */
  embedded?: boolean;
  /** From the search, the chat has a back button in place of the drawer's button. */
  navigationOrigin?: 'search';
};

function useOpenChat({
  user,
  forcedId,
  embedded,
  navigationOrigin,
}: ChatScreenProps & { user: User }): OpenChat {
  const toast = useToast();
  const navigation = useNavigation<{ setParams(changes: ChatParameters): void }>();
  const parameters = readParameters(useLocalSearchParams());
  const conversationId = forcedId ?? parameters.id ?? NEW_CHAT;
  const leave = useRef(() => {});
  const enter = (id: string) => {
    if (chat.mounted && id === chat.conversationId.get()) return;
    leave.current();
    showConversation(chat, id);
    leave.current = enterChat(chat);
  };
  const setParameters = (changes: ChatParameters) => {
    navigation.setParams(changes);
    // Phones freeze covered pages, whose effects would follow the new address only when they are uncovered.
    if (changes.id && chat.mounted) enter(changes.id);
  };
  const [chat] = useState(() =>
    createOpenChat({
      user,
      conversationId,
      parameters,
      embedded,
      fromSearch: navigationOrigin === 'search',
      surroundings: { toast, setParameters, openChat: openChatById, openNewChat },
    }),
  );
  useEffect(() => chat.parameters.set(replaceEqualDeep(chat.parameters.get(), parameters)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: follows the address only
  useEffect(() => enter(conversationId), [conversationId]);
  useEffect(() => () => leave.current(), []);
  return chat;
}

export function AuthenticatedChatScreen({ user, ...props }: ChatScreenProps & { user: User }) {
  const chat = useOpenChat({ user, ...props });
  return (
    <ChatContext value={chat}>
      <ChatPage />
      <OnScreenEffects />
    </ChatContext>
  );
}

const ChatPage = memo(() => {
  const { embedded } = useChat();
  const { ui } = useTheme();
  const { top, left, right } = useSafeAreaInsets();
  const insets = { paddingTop: embedded ? 0 : top, paddingLeft: left, paddingRight: right };
  return (
    <View style={[ui.screen, insets]}>
      <ChatHeader />
      <BotAtWork />
      <ChatMedia>
        <TranscriptArea />
      </ChatMedia>
      <ChatBottom />
      <MountWhenIdle>
        <ChatSheets />
      </MountWhenIdle>
      <IncognitoCover />
    </View>
  );
});

function OnScreenEffects() {
  const chat = useChat();
  const conversationId = chat.conversationId.use();
  const isLive = useIsLive(chat);
  const isProcessing = useProcessing(chat);
  const hasUploads = chat.uploads.use((uploads) => uploadingFiles(uploads).size > 0);
  // Behind two pages the chat is frozen, so it wouldn't notice that its work has ended.
  const isInFront = chat.screenFocused.use();
  // Android cuts the connections of uploads soon after the display turns off.
  useKeepAwakeWhile(isInFront && (isLive || isProcessing || hasUploads));
  useReadReceipts(chat);
  useFocusEffect(
    useCallback(() => {
      chat.screenFocused.set(true);
      return () => {
        chat.screenFocused.set(false);
        // These sheets would stay above the next page.
        exitSelecting(chat);
        if (chat.openSheet.get() === 'add people') showSheet(chat, null);
      };
    }, [chat]),
  );
  useEffect(() => {
    if (isInFront && conversationId !== NEW_CHAT) noteConversationVisited(conversationId);
  }, [isInFront, conversationId]);
  return null;
}

/**
 * True while it isn't known whether the user may write in this chat. Once the thread list is loaded, a chat
 * that isn't in it counts as the user's own.
 */
function useMayBeReadOnly(): boolean {
  const chat = useChat();
  const id = chat.conversationId.use();
  const isCreatedHere = chat.createdHere.use() || id === NEW_CHAT;
  const isKnown = chat.memberRole.use((role) => role !== null);
  const isGuest = isGuestRole(useThread(id)?.share_role);
  const list = useQuery({ ...threadsQuery, enabled: false });
  const record = useQuery({ ...recordQuery(id), enabled: false });
  return !isCreatedHere && !isKnown && isStillLoading(record) && (isGuest || isStillLoading(list));
}

/**
 * A draft, a recording or an open microphone keeps the composer visible when the user loses the right to
 * write.
 */
function ChatBottom() {
  const chat = useChat();
  const selecting = useSelecting(chat);
  const mayOnlyRead = chat.memberRole.use((role) => role === 'viewer');
  const hasDraft = chat.draft.use((draft) => !isEmpty(draft));
  const isSpeaking = chat.takePhase.use((phase) => phase !== 'idle');
  const hasTake = chat.keptTake.use((take) => take !== null);
  const hasUnsent = useWaitingMessages(chat).length > 0 || hasDraft || isSpeaking || hasTake;
  // Hides the composer until the user's rights are known: for readers, it would appear and vanish.
  const isHidden = useInitialLoading(useMayBeReadOnly()) && !hasUnsent;
  const { bottom } = useSafeAreaInsets();
  const isOverKeyboard = useKeyboardVisible();
  return (
    <View style={{ flexShrink: 1, paddingBottom: isOverKeyboard ? 0 : bottom, opacity: isHidden ? 0 : 1 }}>
      {selecting ? <SelectionBar /> : (!mayOnlyRead || hasUnsent) && <ComposerBar />}
      {mayOnlyRead && !selecting && <ReadOnlyBar />}
    </View>
  );
}
