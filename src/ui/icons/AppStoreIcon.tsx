import type { ColorValue, StyleProp, ViewStyle } from 'react-native';
import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

type AppStoreIconProps = { color: ColorValue; size?: number; style?: StyleProp<ViewStyle> };

/** The icon of mini apps. */
export const AppStoreIcon = ({ color, size = 24, style }: AppStoreIconProps) => (
  <View style={[{ width: size, height: size }, style]}>
    <Svg aria-hidden width={size} height={size} viewBox="0 0 24 24" fill="none">
      <Path
        d="M5.1 19L13.4 4.6M10.6 4.6L18.9 19M4 15.2H20"
        stroke={color}
        strokeWidth={2.35}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  </View>
);
