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

/** Chats show the call themselves, above the composer. */
const CHATS = /^\/(assistant$|(context-)?chat\/)/;

/**
 * Shown below every other page during a call: the user must see that the microphone is on, and be able to end
 * the call.
 */
export function CallBelowPage() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const isInChat = CHATS.test(usePathname());
  // With an open keyboard, the space is needed for the text field.
  const isTyping = useKeyboardVisible();
  const conversationId = useSharedVoiceCall((call) => call.conversationId);
  if (!conversationId || isInChat || isTyping) return null;
  const look = { backgroundColor: colors.bg, borderTopColor: colors.border };
  return (
    // Pages leave space for the system's navigation bar. The call bar covers that space, instead of adding to
    // it.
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
