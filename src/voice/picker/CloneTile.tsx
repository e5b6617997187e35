import { StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PICKER_COPY } from './pickerCopy';

type CloneTileProps = {
  /** The highest number of voices once it is reached, null before. */
  limit: number | null;
  onPress: () => void;
};

export function CloneTile({ limit, onPress }: CloneTileProps) {
  const { colors } = useTheme();
  const copy = useCopy(PICKER_COPY);
  const isFull = limit !== null;
  const line = isFull ? copy.limit(limit) : copy.cloneSub;
  return (
    <Touchable
      accessibilityState={{ disabled: isFull }}
      disabled={isFull}
      onPress={onPress}
      style={[styles.tile, { borderColor: colors.borderHi }, isFull && styles.off]}
    >
      <Ionicons name="add" size={22} color={colors.text} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {copy.clone}
        </Text>
        <Text numberOfLines={2} style={[styles.line, { color: colors.textDim }]}>
          {line}
        </Text>
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tile: {
    flexGrow: 1,
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: radius.lg,
    borderWidth: 1.5,
    borderStyle: 'dashed',
  },
  off: { opacity: 0.45 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '500' },
  line: { fontSize: 13, lineHeight: 18 },
});
