import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { todayListStyles } from '../list/todayListStyles';

export function CloseButton({ label, onPress }: { label: string; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable rippleBorderless accessibilityLabel={label} onPress={onPress} style={styles.target}>
      <View style={todayListStyles(colors).dismiss}>
        <Ionicons name="close" size={16} color={colors.textDim} />
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  target: { width: 44, alignSelf: 'stretch', minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
