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

const CHAT_PATHS = /^\/(assistant$|(context-)?chat\/)/;

/** During a call, users must always see that the microphone is on, and be able to end the call. */
export function CallBelowPage() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const isInChat = CHAT_PATHS.test(usePathname());
  const isTyping = useKeyboardVisible();
  const conversationId = useSharedVoiceCall((call) => call.conversationId);
  if (!conversationId || isInChat || isTyping) return null;
  const look = { backgroundColor: colors.bg, borderTopColor: colors.border };
  return (
    // The negative margin covers the space that the page above leaves for Android's navigation bar.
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
