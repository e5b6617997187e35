/*
 * Shows a labelled switch for whether new members get to see the earlier messages of a chat. It
 * keeps no state: the parent passes the value and has to update it on change.
 */
import { StyleSheet, View } from 'react-native';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { usePanelTexts } from '../texts/usePanelTexts';

type HistorySwitchProps = { value: boolean; onChange: (value: boolean) => void };

/**
 * The switch repeats the visible text as its own label, since nothing else ties the two together
 * for a screen reader.
 */
export function HistorySwitch({ value, onChange }: HistorySwitchProps) {
  const { historyAll } = usePanelTexts();
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Text style={[styles.label, { color: colors.text }]}>{historyAll}</Text>
      <AppSwitch accessibilityLabel={historyAll} value={value} onValueChange={onChange} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 4 },
  label: { flex: 1, fontSize: 16, lineHeight: 22 },
});
