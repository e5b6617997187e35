import { useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIncognito } from '@/chat/conversation/incognitoChat';
import { GhostGlyph } from '@/chat/screen/header/GhostGlyph';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { appState } from '@/platform/system/appState';
import { useHiddenScreenshot } from '@/platform/system/privacy';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const isAppAway = () => appState.current() !== 'active';

/** A frame around an incognito chat, which is covered while the app is in the background. */
export function IncognitoCover() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, font, scheme } = useTheme();
  const isAway = useSyncExternalStore(appState.subscribe, isAppAway);
  const isIncognito = useIncognito(chat);
  useHiddenScreenshot(isIncognito);
  if (!isIncognito) return null;
  if (!isAway) {
    return chat.embedded ? null : (
      <View
        style={[
          StyleSheet.absoluteFill,
          styles.frame,
          { borderColor: scheme === 'dark' ? 'rgba(255,255,255,0.6)' : '#15151a' },
        ]}
      />
    );
  }
  return (
    <View style={[StyleSheet.absoluteFill, styles.cover, { backgroundColor: colors.bg }]}>
      <GhostGlyph size={48} color={colors.text} eyes={colors.bg} />
      <Text style={font.title}>{t('chat.incognito')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { borderWidth: 3, pointerEvents: 'none' },
  cover: { alignItems: 'center', justifyContent: 'center', gap: space.md },
});
