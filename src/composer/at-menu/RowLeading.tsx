/*
 * Draws the small square at the start of a menu entry. A connector shows its brand, while `iconOf`
 * gives the other types an icon on a coloured box. Both have the same size and corners, so the
 * labels line up across types.
 */
import { StyleSheet, View } from 'react-native';
import { skillIcon } from '@/skills/records/skill';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import type { ThemeColors } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { AtMenuItem } from './atMenu';
import { SCENARIO_ICONS } from './scenarioModes';

const SIZE = 22;
const RADIUS = 6;

/**
 * Without a `size`, `RowLeading` draws the icon at 15.
 */
type ItemIcon = { icon: IconName; color: string; background: string; size?: number };

/**
 * With connectors excluded, only a scenario is left after the two checks, so the compiler lets
 * `item.scenario` be read.
 */
function iconOf(item: Exclude<AtMenuItem, { type: 'connector' }>, colors: ThemeColors): ItemIcon {
  const background = colors.surfaceAlt;
  if (item.type === 'skill')
    return { icon: skillIcon(item.skill.icon), color: colors.text, background, size: 14 };
  if (item.type === 'picker')
    return item.picker === 'connectors'
      ? { icon: 'extension-puzzle-outline', color: '#3B82F6', background }
      : { icon: 'flash-outline', color: '#F59E0B', background };
  const scenarioIcon = SCENARIO_ICONS[item.scenario];
  // Tints the box with the icon's own colour by adding alpha digits: `2E` is about 18 %, `1A`
  // about 10 %. The colour must therefore be a hex value of six digits.
  return { ...scenarioIcon, background: scenarioIcon.color + (colors.scheme === 'dark' ? '2E' : '1A') };
}

export function RowLeading({ item }: { item: AtMenuItem }) {
  const { colors } = useTheme();
  if (item.type === 'connector') return <ConnectorBrand brand={item.source} size={SIZE} radius={RADIUS} />;
  const { icon, color, background, size = 15 } = iconOf(item, colors);
  return (
    <View style={[styles.box, { backgroundColor: background }]}>
      <Ionicons name={icon} size={size} color={color} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { width: SIZE, height: SIZE, borderRadius: RADIUS, alignItems: 'center', justifyContent: 'center' },
});
