import { StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { VIEWER_COPY } from '../viewerCopy';

export function PreviewBar({ text, onOpen }: { text: string; onOpen?: () => void }) {
  const { colors } = useTheme();
  const { openOther } = useCopy(VIEWER_COPY);
  return (
    <View style={[styles.bar, { backgroundColor: colors.bg, borderTopColor: colors.border }]}>
      <Text style={[styles.text, { color: colors.textDim }]}>{text}</Text>
      {onOpen && <PillButton small label={openOther} onPress={onOpen} />}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minHeight: 48,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 19 },
});
