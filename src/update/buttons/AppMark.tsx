import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';
import icon from '../../../assets/icon.png';

/** Corner radius of an app icon, as a share of its size. */
const CORNER_RATIO = 0.2237;

/** The app's icon. */
export function AppMark({ size }: { size: number }) {
  const { scheme, colors } = useTheme();
  const borderRadius = Math.round(size * CORNER_RATIO);
  const border = scheme === 'dark' && { borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border };
  return (
    <View style={[{ width: size, height: size, borderRadius, overflow: 'hidden' }, border]}>
      <Image
        source={icon}
        accessibilityLabel=""
        accessibilityIgnoresInvertColors
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}
