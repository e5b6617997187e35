/*
 * Gives charts a common frame and shows a notice in it while there is no chart to draw. The cards
 * choose the notice's state and pass what a tap should do, and they put the finished chart in the
 * same `ChartFrame`, so both have the same width and margins.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame } from '../CardFrame';
import { cardStyles } from '../cardStyles';

const SPINNER_MS = 300;
/**
 * Used when the caller passes no height, as for charts drawn by the app; the card for rendered
 * pages passes its own.
 */
const CHART_HEIGHT = 292;

/**
 * "loading" shows just the spinner, "waiting" just a button, and "failed" a message with a button.
 */
type ChartNoticeProps = {
  /** "waiting": the chart loads after a tap. */
  state: 'loading' | 'failed' | 'waiting';
  height?: number;
  /**
   * Serves both the first load and a retry, so the caller decides which of them a tap means.
   */
  onLoad: () => void;
};

/** Stands where a chart will be, with about its height. */
export function ChartNotice({ state, height = CHART_HEIGHT, onLoad }: ChartNoticeProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  return (
    <ChartFrame>
      <View style={[styles.middle, { minHeight: height }]}>
        {state === 'loading' && <LateSpinner after={SPINNER_MS} />}
        {state === 'failed' && <Text style={[look.line, styles.text]}>{t('markdown.chartUnavailable')}</Text>}
        {state !== 'loading' && (
          <Touchable onPress={onLoad} style={styles.button}>
            <Text style={[look.value, { color: colors.accent }]}>
              {t(state === 'failed' ? 'markdown.chartRetry' : 'markdown.preview')}
            </Text>
          </Touchable>
        )}
      </View>
    </ChartFrame>
  );
}

export const ChartFrame = ({ children }: { children: ReactNode }) => (
  <CardFrame style={styles.place}>{children}</CardFrame>
);

const styles = StyleSheet.create({
  place: { width: '100%', marginVertical: 4 },
  middle: { alignItems: 'center', justifyContent: 'center', gap: 4 },
  text: { paddingHorizontal: 16, textAlign: 'center' },
  button: { minHeight: 44, paddingHorizontal: 16, justifyContent: 'center' },
});
