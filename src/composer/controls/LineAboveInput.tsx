import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type LineAboveInputProps = {
  icon: ComponentProps<typeof Ionicons>['name'];
  text: string;
  onCancel: () => void;
};

export function LineAboveInput({ icon, text, onCancel }: LineAboveInputProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={styles.line}>
      <Ionicons name={icon} size={16} color={colors.textDim} />
      <Text numberOfLines={2} style={[styles.text, { color: colors.textDim }]}>
        {text}
      </Text>
      <Touchable accessibilityLabel={t('common.cancel')} hitSlop={12} rippleBorderless onPress={onCancel}>
        <Ionicons name="close" size={18} color={colors.textDim} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.sm, paddingHorizontal: space.xs },
  text: { flex: 1, fontSize: 14, lineHeight: 20 },
});
