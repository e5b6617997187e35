import type { Icon as IconFont } from '@expo/vector-icons/build/createIconSet';
import { memo } from 'react';
import type { ColorValue, FlexStyle, StyleProp, TextProps, TransformsStyle, ViewStyle } from 'react-native';
import { IoniconsFont, type IoniconsGlyph, MaterialFont, type MaterialGlyph } from './iconFonts';
import { LineIcon } from './LineIcon';
import { LINE_ICONS, type LineIconName } from './lineIconDrawings';
import { IONICON_LINE, type LineIconChoice, MCI_LINE } from './lineIconNames';
import type { LineIconFill } from './lineIconShapes';

type DirectName = `lucide:${LineIconName}`;
export type IconName = IoniconsGlyph | DirectName;
type MaterialLineName = keyof typeof MCI_LINE;
export type MaterialIconName = MaterialGlyph | MaterialLineName | DirectName;

type PassedOn = Pick<
  TextProps,
  | 'testID'
  | 'accessible'
  | 'accessibilityLabel'
  | 'accessibilityElementsHidden'
  | 'importantForAccessibility'
  | 'pointerEvents'
  | 'onPress'
>;

/** An icon is put in its place by its style, not painted. */
type Placing = FlexStyle & TransformsStyle & Pick<ViewStyle, 'opacity'>;

export type IconProps<Name extends string> = PassedOn & {
  name: Name;
  size?: number;
  color?: ColorValue;
  style?: StyleProp<Placing>;
};

type ChoiceTable = Readonly<Partial<Record<string, LineIconChoice>>>;

/** Nobody needs to hear of an icon without a name. */
const DECORATION = { 'aria-hidden': true } as const;

const DIRECT = 'lucide:';
const isLineIcon = (name: string): name is LineIconName => Object.hasOwn(LINE_ICONS, name);

function lineIconFor(name: string, table: ChoiceTable): { name: LineIconName; fill: LineIconFill } | null {
  if (name.startsWith(DIRECT)) {
    const direct = name.slice(DIRECT.length);
    return isLineIcon(direct) ? { name: direct, fill: 'line' } : null;
  }
  const choice = Object.hasOwn(table, name) ? table[name] : undefined;
  if (!choice) return null;
  return typeof choice === 'string' ? { name: choice, fill: 'line' } : { name: choice[0], fill: choice[1] };
}

/**
 * The font is asked for when something shows that the table doesn't have: with its thousand names it would hold up
 * each start.
 */
function drawIcon<Glyph extends string>(
  font: () => IconFont<Glyph, string>,
  table: ChoiceTable,
  { name, size = 12, color = 'black', ...props }: IconProps<string>,
) {
  const icon = lineIconFor(name, table);
  const look = { size, color, ...(!props.accessibilityLabel && DECORATION), ...props };
  if (icon) return <LineIcon {...icon} {...look} />;
  const Font = font();
  const isGlyph = (glyph: string): glyph is Glyph => Object.hasOwn(Font.glyphMap, glyph);
  return isGlyph(name) ? <Font name={name} {...look} /> : null;
}

export const Ionicons = memo(function Ionicons(props: IconProps<IconName>) {
  return drawIcon(() => IoniconsFont, IONICON_LINE, props);
});

export const MaterialCommunityIcons = memo(function MaterialCommunityIcons(
  props: IconProps<MaterialIconName>,
) {
  return drawIcon(() => MaterialFont, MCI_LINE, props);
});
