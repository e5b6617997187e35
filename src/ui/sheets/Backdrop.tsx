import { Pressable, StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';

export type BackdropProps = { onPress: () => void; color?: string };

/**
 * The area around a sheet: a press on it closes the sheet. For fingers only: it would be heard first whenever a sheet
 * opens, and the way back closes as well.
 */
export function Backdrop({ onPress, color }: BackdropProps) {
  const { t } = useTranslation();
  return (
    <Pressable
      importantForAccessibility="no"
      accessibilityRole="button"
      accessibilityLabel={t('common.close')}
      onPress={onPress}
      style={[StyleSheet.absoluteFill, { backgroundColor: color }]}
    />
  );
}
