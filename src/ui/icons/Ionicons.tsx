import { memo } from 'react';
import {
  type ColorValue,
  type FlexStyle,
  type StyleProp,
  StyleSheet,
  type TextProps,
  type TransformsStyle,
  type ViewStyle,
} from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { GLYPHS, type GlyphName } from './glyphs';
import { LineIcon } from './LineIcon';
import { LINE_ICONS, type LineIconName } from './lineIconDrawings';
import { IONICON_LINE, type LineIconChoice, MCI_LINE } from './lineIconNames';
import type { LineIconFill } from './lineIconShapes';

// Icons keep their names from the icon fonts "Ionicons" and "MaterialCommunityIcons", but are drawn as line
// icons. The few that have no line icon are glyphs.

/** For a line icon without a name in the icon fonts: "lucide:brain". */
type DirectName = `lucide:${LineIconName}`;
export type IconName = keyof typeof IONICON_LINE | GlyphName | DirectName;
export type MaterialIconName = keyof typeof MCI_LINE | GlyphName | DirectName;

type ForwardedProps = Pick<
  TextProps,
  | 'testID'
  | 'accessible'
  | 'accessibilityLabel'
  | 'accessibilityElementsHidden'
  | 'importantForAccessibility'
  | 'pointerEvents'
  | 'onPress'
>;

type LayoutStyle = FlexStyle & TransformsStyle & Pick<ViewStyle, 'opacity'>;

type IconProps<Name extends string> = ForwardedProps & {
  name: Name;
  size?: number;
  color?: ColorValue;
  style?: StyleProp<LayoutStyle>;
};

type ChoiceTable = Readonly<Partial<Record<string, LineIconChoice>>>;

const DECORATION = { 'aria-hidden': true } as const;

const LINE_ICON_PREFIX = 'lucide:';
const isLineIcon = (name: string): name is LineIconName => Object.hasOwn(LINE_ICONS, name);

function lineIconFor(name: string, table: ChoiceTable): { name: LineIconName; fill: LineIconFill } | null {
  if (name.startsWith(LINE_ICON_PREFIX)) {
    const lineIconName = name.slice(LINE_ICON_PREFIX.length);
    return isLineIcon(lineIconName) ? { name: lineIconName, fill: 'line' } : null;
  }
  const choice = Object.hasOwn(table, name) ? table[name] : undefined;
  if (!choice) return null;
  return typeof choice === 'string' ? { name: choice, fill: 'line' } : { name: choice[0], fill: choice[1] };
}

const isGlyph = (name: string): name is GlyphName => Object.hasOwn(GLYPHS, name);

function drawIcon(
  table: ChoiceTable,
  { name, size = 12, color = 'black', style, ...props }: IconProps<string>,
) {
  const icon = lineIconFor(name, table);
  const others = { ...(!props.accessibilityLabel && DECORATION), ...props };
  if (icon) return <LineIcon {...icon} {...others} size={size} color={color} style={style} />;
  if (!isGlyph(name)) return null;
  return (
    <Svg width={size} height={size} viewBox="0 0 512 512" {...others} style={[styles.glyph, style]}>
      <Path d={GLYPHS[name]} fill={color} />
    </Svg>
  );
}

export const Ionicons = memo(function Ionicons(props: IconProps<IconName>) {
  return drawIcon(IONICON_LINE, props);
});

export const MaterialCommunityIcons = memo(function MaterialCommunityIcons(
  props: IconProps<MaterialIconName>,
) {
  return drawIcon(MCI_LINE, props);
});

// Browsers would shrink the icon beside a long text.
const styles = StyleSheet.create({ glyph: { flexShrink: 0 } });
