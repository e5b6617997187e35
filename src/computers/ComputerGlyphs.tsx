/*
 * Draws the two computer icons, cloud and device, as SVG outlines in a 24-unit box that scales to
 * `size`. Both can carry the same green dot. Later shapes paint over earlier ones, so the order of
 * the elements matters: first the outline, then a gap in the background colour, then the mark
 * itself.
 */
import { StyleSheet } from 'react-native';
import Svg, { Circle, Line, Path, Rect } from 'react-native-svg';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * In units of the 24-unit box: at size 22 the line is about 1.5 wide.
 */
const STROKE = 1.6;
/**
 * With the gap's radius of 6.2, a ring of 1.8 units stays free around the dot.
 */
const DOT_RADIUS = 4.4;
/** Sizes of the background-coloured shapes behind the dot and the strike. */
const GAP = { dotRadius: 6.2, strikeWidth: 4.4 };

type GlyphProps = {
  size?: number;
  color: string;
  /** Adds a green dot. */
  online?: boolean;
  /** Colour of the background. If given, a gap in this colour surrounds the dot and the strike. */
  knockout?: string;
};

export function CloudGlyph({ size = 24, color, online = false, knockout }: GlyphProps) {
  return (
    <Svg aria-hidden width={size} height={size} viewBox="0 0 24 24" fill="none" style={styles.glyph}>
      <Path
        d="M7 18a4 4 0 0 1-.6-7.95A6 6 0 0 1 18 8a4.5 4.5 0 0 1-.5 9H7Z"
        stroke={color}
        strokeWidth={STROKE}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      {online && <OnlineDot y={17} knockout={knockout} />}
    </Svg>
  );
}

/** `away` strikes the glyph through. */
export function DeviceGlyph(props: GlyphProps & { away?: boolean }) {
  // `away` wins over `online`: a struck-through device never shows the dot.
  const { size = 24, color, online = false, away = false, knockout } = props;
  const outline = { stroke: color, strokeWidth: STROKE };
  // Drawn twice if there is a `knockout`: 4.4 wide in the background colour, then 1.6 wide in the
  // glyph's colour, which leaves 1.4 units free on either side.
  const strike = { x1: 3.5, y1: 2.5, x2: 20.5, y2: 21.5, strokeLinecap: 'round' } as const;
  return (
    <Svg aria-hidden width={size} height={size} viewBox="0 0 24 24" fill="none" style={styles.glyph}>
      <Rect x={2.75} y={3.75} width={18.5} height={12.5} rx={2.25} {...outline} />
      <Path d="M8.5 20.25h7M12 16.25v4" strokeLinecap="round" {...outline} />
      {away && knockout && <Line {...strike} stroke={knockout} strokeWidth={GAP.strikeWidth} />}
      {away && <Line {...strike} {...outline} />}
      {online && !away && <OnlineDot y={17.5} knockout={knockout} />}
    </Svg>
  );
}

function OnlineDot({ y, knockout }: { y: number; knockout?: string }) {
  const { colors } = useTheme();
  return (
    <>
      {knockout && <Circle cx={19} cy={y} r={GAP.dotRadius} fill={knockout} />}
      <Circle cx={19} cy={y} r={DOT_RADIUS} fill={colors.success} />
    </>
  );
}

/**
 * Keeps the icon at its full size when a long text beside it needs room.
 */
const styles = StyleSheet.create({ glyph: { flexShrink: 0 } });
