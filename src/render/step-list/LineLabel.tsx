import { StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { activityStyles } from './activityStyles';

type LineLabelProps = {
  text: string;
  /** Status at the end of the line, which is never cut off. */
  ending: string;
  lines: 1 | 2;
};

export function LineLabel({ text, ending, lines }: LineLabelProps) {
  const styles = activityStyles(useTheme().colors);
  if (lines === 2 || !ending) {
    return (
      <Text numberOfLines={lines} style={styles.label}>
        {text + ending}
      </Text>
    );
  }
  return (
    <View style={lineStyles.row}>
      <Text numberOfLines={1} style={styles.label}>
        {text}
      </Text>
      <Text style={[styles.label, lineStyles.ending]}>{ending}</Text>
    </View>
  );
}

const lineStyles = StyleSheet.create({
  row: { flexDirection: 'row', flexShrink: 1, minWidth: 0 },
  ending: { flexShrink: 0 },
});
