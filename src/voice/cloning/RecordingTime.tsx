/*
 * Shows how long a recording has been running, beside a coloured dot, and reads it to screen
 * readers as one timer.
 */
import { StyleSheet, View } from 'react-native';
import { clockTime } from '@/files/sent/sentFiles';
import { useCopy } from '@/i18n/useCopy';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CLONE_COPY } from './cloneCopy';

type RecordingTimeProps = {
  seconds: number;
  /**
   * If missing or 0, the elapsed time stands alone, without a slash.
   */
  maxSeconds?: number;
};

export function RecordingTime({ seconds, maxSeconds }: RecordingTimeProps) {
  const { colors } = useTheme();
  const copy = useCopy(CLONE_COPY);
  // Rounded down, so that a second counts once it is over: 9.9 is shown as 9.
  const time = clockTime(Math.floor(seconds));
  return (
    <View accessible accessibilityRole="timer" accessibilityLabel={copy.recording(time)} style={styles.row}>
      <View style={[styles.dot, { backgroundColor: colors.danger }]} />
      <Text style={[styles.time, { color: colors.text }]}>
        {maxSeconds ? `${time} / ${clockTime(maxSeconds)}` : time}
      </Text>
    </View>
  );
}

/**
 * Digits of equal width keep the centred row from shifting as the time changes.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  time: { fontSize: 16, lineHeight: 22, fontVariant: ['tabular-nums'] },
});
