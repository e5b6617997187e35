/*
 * Puts an error boundary around a message row and shows a small pill in its place when it throws.
 * The boundary's reset key is isSaved, so a row that broke while its text was incomplete gets
 * another try once it is saved.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { ErrorBoundary } from '@/ui/pages/ErrorBoundary';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** A row that can't be rendered doesn't take the others with it. */
export const RowGuard = ({ isSaved, children }: { isSaved: boolean; children: ReactNode }) => (
  <ErrorBoundary where="message row" resetKey={isSaved} fallback={<BrokenRow />}>
    {children}
  </ErrorBoundary>
);

const BROKEN = {
  en: 'Message failed to render',
  'zh-CN': '此消息无法显示',
  'zh-TW': '此訊息無法顯示',
};

/**
 * Needs nothing from the broken row. An error thrown in here would pass this boundary and reach
 * the next one above.
 */
function BrokenRow() {
  const { colors, font } = useTheme();
  const text = useCopy(BROKEN);
  return (
    <View style={[styles.pill, { backgroundColor: colors.surfaceAlt }]}>
      <Text style={[font.label, { color: colors.textDim }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    maxWidth: '80%',
    paddingHorizontal: space.md,
    paddingVertical: space.xs,
    borderRadius: radius.pill,
  },
});
