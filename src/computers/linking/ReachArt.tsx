import { type ReactNode, useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Pattern, Rect, Stop } from 'react-native-svg';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useComputersCopy } from '../computersCopy';

const GROUND = {
  light: { from: '#DCE9FB', to: '#F1ECFA', dot: '#15151A' },
  dark: { from: '#24344A', to: '#332C42', dot: '#FFFFFF' },
};
const DOT_GRID = 11;

/** An illustration: phone and computer are signed in to the same account, shown as `identity`. */
export function ReachArt({ identity }: { identity: string }) {
  const { colors } = useTheme();
  const copy = useComputersCopy();
  return (
    <View
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      style={styles.panel}
    >
      <Ground />
      <View style={[styles.card, { backgroundColor: colors.bg, borderColor: colors.border }]}>
        <View style={styles.pair}>
          <Ionicons name="phone-portrait-outline" size={30} color={colors.text} />
          <Svg width={84} height={30} viewBox="0 0 84 30" fill="none">
            <Path
              d="M4 22C22 2 62 2 80 22"
              stroke={colors.selectedSub}
              strokeWidth={1.8}
              strokeLinecap="round"
              strokeDasharray="1 6"
            />
          </Svg>
          <Ionicons name="laptop-outline" size={36} color={colors.text} />
        </View>
        <View style={[styles.list, { borderTopColor: colors.border }]}>
          <Row icon="person-outline" label={identity || copy.artAccount}>
            <Ionicons name="checkmark" size={15} color={colors.success} />
          </Row>
          <Row icon="laptop-outline" label={copy.artComputer}>
            <View style={[styles.dot, { backgroundColor: colors.success }]} />
            <Text style={[styles.small, { color: colors.success }]}>{copy.online}</Text>
          </Row>
        </View>
      </View>
    </View>
  );
}

function Ground() {
  const { scheme } = useTheme();
  const { from, to, dot } = GROUND[scheme];
  const gradientId = useId();
  const patternId = useId();
  return (
    <Svg width="100%" height="100%" style={StyleSheet.absoluteFill}>
      <Defs>
        <LinearGradient id={gradientId} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor={from} />
          <Stop offset="1" stopColor={to} />
        </LinearGradient>
        <Pattern id={patternId} width={DOT_GRID} height={DOT_GRID} patternUnits="userSpaceOnUse">
          <Circle cx={1} cy={1} r={0.7} fill={dot} fillOpacity={0.16} />
        </Pattern>
      </Defs>
      <Rect width="100%" height="100%" fill={`url(#${gradientId})`} />
      <Rect width="100%" height="100%" fill={`url(#${patternId})`} />
    </Svg>
  );
}

function Row({ icon, label, children }: { icon: IconName; label: string; children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Ionicons name={icon} size={15} color={colors.textDim} />
      <Text numberOfLines={1} style={[styles.small, styles.grow, { color: colors.text }]}>
        {label}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { borderRadius: radius.xl, overflow: 'hidden', paddingVertical: 26, alignItems: 'center' },
  card: {
    width: 252,
    maxWidth: '86%',
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
    paddingTop: 18,
    boxShadow: '0 6px 20px rgba(0,0,0,0.10)',
  },
  pair: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, paddingBottom: 14 },
  list: { borderTopWidth: StyleSheet.hairlineWidth, paddingVertical: 6 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 14, paddingVertical: 5 },
  small: { fontSize: 13, lineHeight: 18 },
  grow: { flex: 1 },
  dot: { width: 6, height: 6, borderRadius: 3 },
});
