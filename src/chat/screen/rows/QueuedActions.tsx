/*
 * Draws up to two text links for a queued message, one to withdraw it and one to send it at once.
 * A link appears only if its callback is given, and `busy` disables and fades both.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type QueuedActionsProps = {
  onWithdraw?: () => void;
  onSendNow?: () => void;
  busy?: boolean;
};

export function QueuedActions({ onWithdraw, onSendNow, busy = false }: QueuedActionsProps) {
  const { t } = useTranslation();
  // The line is drawn even without links: its minimum height of 22 and margins of 2 and 6 then
  // still take up 30.
  return (
    <View style={styles.line}>
      {onWithdraw && <Link label={t('chat.steerUndo')} busy={busy} onPress={onWithdraw} />}
      {onSendNow && <Link label={t('chat.queuedSendNow')} busy={busy} onPress={onSendNow} />}
    </View>
  );
}

function Link({ label, busy, onPress }: { label: string; busy: boolean; onPress: () => void }) {
  const { colors } = useTheme();
  // Pressed and busy share one style, so the opacity is 0.5 even if both apply. `disabled` stops
  // presses, while `accessibilityState` tells screen readers about it.
  return (
    <Touchable
      accessibilityLabel={label}
      accessibilityState={{ disabled: busy }}
      disabled={busy}
      hitSlop={10}
      onPress={onPress}
      style={({ pressed }) => (pressed || busy) && styles.faded}
    >
      <Text style={[styles.label, { color: colors.textDim }]}>{label}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: 18,
    minHeight: 22,
    marginTop: 2,
    marginBottom: 6,
    paddingRight: 4,
  },
  label: { fontSize: 13 },
  faded: { opacity: 0.5 },
});
