import { StyleSheet } from 'react-native';
import { modelDisplayName } from '@/conversations/models/chatModels';
import type { ChatEffort, ChatModelEntry } from '@/conversations/models/modelCatalogue';
import { appName } from '@/i18n/productNames';
import { ModelBrand } from '@/render/steps/brands/ModelBrand';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { EffortName } from './EffortName';
import { useModelPickerCopy } from './modelPickerCopy';

type ModelButtonProps = {
  current: ChatModelEntry;
  effort: ChatEffort;
  expanded: boolean;
  /** True in the composer's toolbar. The larger button also shows the name of the app. */
  compact: boolean;
  onPress: () => void;
};

export function ModelButton({ current, effort, expanded, compact, onPress }: ModelButtonProps) {
  const { colors } = useTheme();
  const { copy, language } = useModelPickerCopy();
  const name = modelDisplayName(current, language);
  const hasEfforts = current.efforts.length > 1;
  const color = compact ? colors.text : colors.menuSecondary;
  return (
    <Touchable
      accessibilityState={{ expanded }}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { minHeight: compact ? 36 : 34 },
        (pressed || expanded) && { backgroundColor: colors.surfaceAlt },
      ]}
    >
      <ScreenReaderText>{copy.title}</ScreenReaderText>
      {!compact && <Text style={[styles.product, { color: colors.text }]}>{appName(language)}</Text>}
      <ModelBrand engine={current.engine} color={color} size={16} />
      <Text numberOfLines={1} style={[styles.name, { color }]}>
        {name}
      </Text>
      {hasEfforts &&
        (compact ? (
          <EffortName effort={effort} />
        ) : (
          <ScreenReaderText>{copy.efforts[effort]}</ScreenReaderText>
        ))}
      <Ionicons name="chevron-down" size={compact ? 13 : 14} color={colors.menuSecondary} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexShrink: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    borderRadius: 18,
  },
  product: { fontSize: 17, fontWeight: '600' },
  name: { flexShrink: 1, fontSize: 15 },
});
