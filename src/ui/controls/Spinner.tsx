import { ActivityIndicator, type ColorValue, type StyleProp, type ViewStyle } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type SpinnerProps = {
  size?: number | 'small' | 'large';
  color?: ColorValue;
  style?: StyleProp<ViewStyle>;
};

export function Spinner({ size = 'small', color, style }: SpinnerProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <ActivityIndicator
      accessibilityLabel={t('common.loading')}
      size={size}
      color={color ?? colors.textDim}
      style={style}
    />
  );
}
