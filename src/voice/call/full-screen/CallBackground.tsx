import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet } from 'react-native';

const LIGHT = {
  colors: ['#FBE4EC', '#F1E8F7', '#E2EEFB', '#DBEFFB'],
  locations: [0, 0.42, 0.78, 1],
} as const;
const DARK = { colors: ['#2B2030', '#1F1D2B', '#142330'], locations: [0, 0.45, 1] } as const;

export const CallBackground = ({ isDark }: { isDark: boolean }) => (
  <LinearGradient
    {...(isDark ? DARK : LIGHT)}
    start={{ x: 0.32, y: 0 }}
    end={{ x: 0.68, y: 1 }}
    style={StyleSheet.absoluteFill}
  />
);

/** Darkens the top and the bottom of the picture, so that texts and buttons there are readable. */
export const EdgeScrim = () => (
  <LinearGradient
    colors={['rgba(0,0,0,0.42)', 'rgba(0,0,0,0)', 'rgba(0,0,0,0)', 'rgba(0,0,0,0.62)']}
    locations={[0, 0.24, 0.52, 1]}
    pointerEvents="none"
    style={StyleSheet.absoluteFill}
  />
);
