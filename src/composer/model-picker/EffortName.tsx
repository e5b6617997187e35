import { StyleSheet } from 'react-native';
import { ULTRA_COLORS } from '@/composer/controls/ultraColors';
import type { ChatEffort } from '@/conversations/models/modelCatalogue';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useModelPickerCopy } from './modelPickerCopy';

export function EffortName({ effort }: { effort: ChatEffort }) {
  const { colors, scheme } = useTheme();
  const { copy } = useModelPickerCopy();
  const color = effort === 'ultra' ? ULTRA_COLORS[scheme].label : colors.menuSecondary;
  return (
    <Text numberOfLines={1} style={[styles.effort, { color }]}>
      {copy.efforts[effort]}
    </Text>
  );
}

const styles = StyleSheet.create({ effort: { flexShrink: 0, maxWidth: '45%', fontSize: 15 } });
