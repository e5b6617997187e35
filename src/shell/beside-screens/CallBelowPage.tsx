import { usePathname } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { openChatById } from '@/chat/requests/chatRoutes';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { PAGE_WIDTH } from '@/ui/layout/windowSizes';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useSharedVoiceCall } from '@/voice/call/session/sharedCall';
import { VoiceCallElsewhere } from '@/voice/call/VoiceCallElsewhere';

/** They show the call themselves, above what is typed. */
const CHATS = /^\/(assistant$|(context-)?chat\/)/;

/** Below every page that is no chat while a call runs: who is listened to must see it, and be able to end it. */
export function CallBelowPage() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const isInChat = CHATS.test(usePathname());
  // In what the keyboard leaves, a field needs the room.
  const isTyping = useKeyboardVisible();
  const conversationId = useSharedVoiceCall((call) => call.conversationId);
  if (!conversationId || isInChat || isTyping) return null;
  const look = { backgroundColor: colors.bg, borderTopColor: colors.border };
  return (
    // Pages keep clear of the system's bar: what they leave free there isn't needed twice.
    <View style={[styles.foot, look, { marginTop: -bottom, paddingBottom: bottom }]}>
      <View style={styles.column}>
        <VoiceCallElsewhere onOpen={() => openChatById(conversationId)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { paddingTop: space.sm, paddingHorizontal: space.md, borderTopWidth: StyleSheet.hairlineWidth },
  column: { width: '100%', maxWidth: PAGE_WIDTH, alignSelf: 'center' },
});
