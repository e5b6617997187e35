import { StyleSheet, View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';

export const BAR_HEIGHTS = [0.38, 0.72, 1, 0.62, 0.38];

type VoiceGlyphProps = { color: string; height?: number; bar?: number; gap?: number };

export const VoiceGlyph = ({ color, height = 15, bar = 2.2, gap = 2.2 }: VoiceGlyphProps) => (
  <View style={[styles.bars, { gap }]} aria-hidden>
    {BAR_HEIGHTS.map((part, place) => (
      <View
        // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change their order
        key={place}
        style={{
          width: bar,
          height: Math.max(bar, height * part),
          borderRadius: bar / 2,
          backgroundColor: color,
        }}
      />
    ))}
  </View>
);

const line = { strokeWidth: 1.8, strokeLinecap: 'round', strokeLinejoin: 'round', fill: 'none' } as const;

export const ScreenShareGlyph = ({
  color,
  size = 20,
  isOff = false,
}: {
  color: string;
  size?: number;
  isOff?: boolean;
}) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
    <Rect x={6.5} y={2.75} width={11} height={18.5} rx={2.6} stroke={color} {...line} />
    <Path d="M12 15.5V8.5M9.2 11.2 12 8.4l2.8 2.8" stroke={color} {...line} />
    {isOff && <Path d="M3.5 3.5 20.5 20.5" stroke={color} {...line} />}
  </Svg>
);

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', alignItems: 'center' },
});
