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
const WITH_LEGEND = 292;

type ChartFrameProps = {
  state: 'loading' | 'failed' | 'waiting';
  height?: number;
  onLoad: () => void;
};

export function ChartFrame({ state, height = WITH_LEGEND, onLoad }: ChartFrameProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  return (
    <ChartPlace>
      <View style={[styles.middle, { minHeight: height }]}>
        {state === 'loading' && <LateSpinner after={SPINNER_MS} />}
        {state === 'failed' && <Text style={look.line}>{t('markdown.chartUnavailable')}</Text>}
        {state !== 'loading' && (
          <Touchable onPress={onLoad} style={styles.button}>
            <Text style={[look.value, { color: colors.accent }]}>
              {t(state === 'failed' ? 'markdown.chartRetry' : 'markdown.preview')}
            </Text>
          </Touchable>
        )}
      </View>
    </ChartPlace>
  );
}

export const ChartPlace = ({ children }: { children: ReactNode }) => (
  <CardFrame style={styles.place}>{children}</CardFrame>
);

const styles = StyleSheet.create({
  place: { width: '100%', marginVertical: 4 },
  middle: { alignItems: 'center', justifyContent: 'center', gap: 4 },
  button: { minHeight: 44, paddingHorizontal: 16, justifyContent: 'center' },
});
