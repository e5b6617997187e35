/*
 * Fills the place of a list that can't be shown: still loading, failed to load, or empty because
 * the user has no friends yet. The three share one centred box with the same minimum height.
 */
import { StyleSheet, View } from 'react-native';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { PillButton } from '@/ui/controls/PillButton';
import { Ionicons } from '@/ui/icons/Ionicons';
import { LoadFailure } from '@/ui/pages/LoadFailure';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { usePanelTexts } from '../texts/usePanelTexts';

/**
 * Delays only the spinner. The text for screen readers is rendered at once.
 */
const SPINNER_DELAY_MS = 200;

export function PanelLoading() {
  const texts = usePanelTexts();
  return (
    <View style={styles.box}>
      <ScreenReaderText>{texts.loading}</ScreenReaderText>
      <LateSpinner after={SPINNER_DELAY_MS} />
    </View>
  );
}

/**
 * Without `text`, the general message for a failed load appears. An empty string would be kept by
 * `??`, so a caller whose error may be empty has to pass undefined instead, as AddPeopleSheet
 * does.
 */
export function PanelFailure({ text, onRetry }: { text?: string; onRetry?: () => void }) {
  const texts = usePanelTexts();
  return (
    <View style={styles.box}>
      <LoadFailure text={text ?? texts.loadFailed} retryLabel={texts.retry} onRetry={onRetry} />
    </View>
  );
}

export function NoFriends({ onAddFriends }: { onAddFriends: () => void }) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  return (
    <View style={styles.box}>
      <Ionicons name="people-outline" size={28} color={colors.textDim} />
      <Text style={[styles.text, { color: colors.textDim }]}>{texts.noFriends}</Text>
      <PillButton label={texts.addFriendsBtn} onPress={onAddFriends} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { minHeight: 180, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 16 },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
