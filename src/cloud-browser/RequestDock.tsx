/*
 * Shows a pending request of the cloud browser as a sign-in card in a scrolling strip, below a
 * line about who asked. If the request belongs to another chat than the one on screen, that chat's
 * name comes first. The answer isn't handled here; it goes to the caller through `onAnswered`.
 */
import { ScrollView, StyleSheet } from 'react-native';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { AskedByLine } from '@/computers/in-chat/AskedByLine';
import { useThread } from '@/conversations/threads/useThread';
import { useTranslation } from '@/i18n/translation';
import { plainWords } from '@/render/plain-text/plainWords';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BrowserSignInCard } from './sign-in/BrowserSignInCard';
import type { OnAnswered } from './sign-in/useCardAnswer';
import { useAskingMember } from './useAskingMember';

type RequestDockProps = { request: BrowserLoginRequest; isFromOtherChat: boolean; onAnswered: OnAnswered };

/** Shows a form of the web page, such as a login, below the browser's picture. */
export function RequestDock({ request, isFromOtherChat, onAnswered }: RequestDockProps) {
  const { colors } = useTheme();
  // A hook can't be skipped, so a request without a chat passes an empty id.
  const asker = useAskingMember(request.conversation_id ?? '');
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={[styles.dock, { backgroundColor: colors.bg, borderTopColor: colors.border }]}
      contentContainerStyle={styles.card}
    >
      {isFromOtherChat && <ChatName id={request.conversation_id ?? ''} />}
      <AskedByLine name={asker} />
      <BrowserSignInCard card={request} onAnswered={onAnswered} />
    </ScrollView>
  );
}

/**
 * Renders nothing while the thread is unknown. An assistant chat gets a fixed name, others their
 * title as plain words, or the name for new chats if nothing is left of it.
 */
function ChatName({ id }: { id: string }) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const thread = useThread(id);
  if (!thread) return null;
  const title = thread.kind === 'ai' ? t('drawer.assistant') : plainWords(thread.title ?? '');
  return (
    <Text style={[font.label, { color: colors.textDim }]}>
      {t('routines.fromChat', { title: title || t('drawer.newChat') })}
    </Text>
  );
}

/**
 * Without `flexGrow: 0`, a ScrollView would take up free height even for a small card; beyond 420
 * the card scrolls.
 */
const styles = StyleSheet.create({
  dock: { flexGrow: 0, maxHeight: 420, borderTopWidth: StyleSheet.hairlineWidth },
  card: { alignItems: 'center', paddingHorizontal: space.lg, paddingVertical: space.sm },
});
