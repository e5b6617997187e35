/*
 * Fills the transcript of a chat that has no messages yet. It shows the incognito welcome, the
 * usual one or neither, and above them a button to retry when the chat couldn't be created. A tap
 * on the free area closes the keyboard.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIncognito } from '@/chat/conversation/incognitoChat';
import { retryCreation } from '@/chat/conversation/newConversation';
import { useHasContext } from '@/chat/conversation/useHasContext';
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { parseAtTrigger } from '@/composer/at-menu/atTrigger';
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';
import { IncognitoWelcome } from './IncognitoWelcome';
import { Welcome } from './Welcome';

/**
 * Has no props, so a render of the parent doesn't reach it; only its own subscriptions do.
 */
export const EmptyChat = memo(function EmptyChat() {
  const chat = useChat();
  const { t } = useTranslation();
  const failed = chat.createFailed.use();
  const incognito = useIncognito(chat);
  const isGuest = chat.memberRole.use(isGuestRole);
  const isWithBots = chat.record.use(isBotChat);
  const hasContext = useHasContext(chat);
  // The @-menu above the composer offers the same suggestions as the welcome.
  const isAtMenuOpen = chat.draft.use(({ text }) => parseAtTrigger(text, chat.composerCaret.get()) !== null);
  // The incognito welcome doesn't depend on this. The caret is read when the draft changes,
  // without a subscription of its own.
  const showWelcome = !hasContext && !isGuest && !isWithBots && !isAtMenuOpen;
  // Claims the touch for itself. Buttons inside still work, since React Native asks the deepest
  // view first.
  return (
    <View
      onStartShouldSetResponder={() => true}
      onResponderRelease={() => keyboard.dismiss()}
      style={styles.fill}
    >
      {/* At the top, because the error toast covers the bottom. */}
      {failed && (
        <View style={styles.retry}>
          <PillButton label={t('common.retry')} onPress={() => retryCreation(chat)} />
        </View>
      )}
      {incognito ? <IncognitoWelcome /> : showWelcome && <Welcome />}
    </View>
  );
});

const styles = StyleSheet.create({
  fill: { flex: 1 },
  retry: { alignItems: 'center', paddingTop: space.lg },
});
