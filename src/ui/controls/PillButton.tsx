import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Spinner } from '@/ui/controls/Spinner';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Touchable } from './Touchable';

const TOUCH_HEIGHT = 44;

type PillButtonProps = {
  label: string;
  onPress: () => void;
  primary?: boolean;
  small?: boolean;
  /** Without a background. */
  quiet?: boolean;
  loading?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
};

export function PillButton({
  label,
  onPress,
  primary = false,
  small = false,
  quiet = false,
  loading = false,
  disabled = false,
  style,
  accessibilityLabel = label,
}: PillButtonProps) {
  const { colors } = useTheme();
  const height = small ? 30 : 36;
  const color = primary ? colors.onInk : colors.text;
  const grow = (TOUCH_HEIGHT - height) / 2;
  return (
    <Touchable
      once
      onPress={onPress}
      disabled={disabled || loading}
      accessibilityLabel={accessibilityLabel}
      accessibilityState={{ disabled: disabled || loading, busy: loading }}
      hitSlop={{ top: grow, bottom: grow, left: 4, right: 4 }}
      style={[
        styles.pill,
        {
          minHeight: height,
          borderRadius: height / 2,
          paddingHorizontal: small ? 12 : 14,
          backgroundColor: primary ? colors.ink : quiet ? 'transparent' : colors.accentSoft,
        },
        disabled && styles.disabled,
        style,
      ]}
    >
      {loading ? (
        <Spinner color={color} />
      ) : (
        <Text
          style={[styles.label, { color, fontSize: small ? 13 : 14, fontWeight: primary ? '600' : '500' }]}
        >
          {label}
        </Text>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexShrink: 0,
    maxWidth: '100%',
    paddingVertical: 4,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  label: { textAlign: 'center' },
  disabled: { opacity: 0.45 },
});
