import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';
import icon from '../../../assets/icon.png';

const CORNER = 0.2237;

export function AppMark({ size }: { size: number }) {
  const { scheme, colors } = useTheme();
  const borderRadius = Math.round(size * CORNER);
  const edge = scheme === 'dark' && { borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border };
  return (
    <View style={[{ width: size, height: size, borderRadius, overflow: 'hidden' }, edge]}>
      <Image
        source={icon}
        accessibilityLabel=""
        accessibilityIgnoresInvertColors
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}
