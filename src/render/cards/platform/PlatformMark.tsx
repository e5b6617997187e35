/*
 * Draws a platform's mark, bare or centred in a rounded tile of the brand's colour. Letters stand
 * in when no logo is found, and are also handed to the logo as its fallback. The mark picks its
 * letter colour to suit the same fill that the tile uses.
 */
import { StyleSheet, View } from 'react-native';
import { PLATFORM_LOGOS } from '@/render/steps/brands/platformLogos';
import { brandSvg } from '@/ui/icons/brandSvg';
import { SvgPicture } from '@/ui/icons/SvgPicture';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type PlatformCard, platformColors, platformRelativeLuminance, platformValue } from './platformCard';

export function usePlatformColors(meta: PlatformCard) {
  const { colors } = useTheme();
  return platformColors(meta, colors.ink, colors.surface);
}

/** A platform's logo, or its first letter. */
export function PlatformMark({ meta, size }: { meta: PlatformCard; size: number }) {
  const { colors } = useTheme();
  const svg = brandSvg(meta.logo) ?? brandSvg(PLATFORM_LOGOS.get(platformValue(meta.platform_id)));
  // Destructuring a string takes a whole code point, so a surrogate pair isn't split. An empty
  // name gives "#".
  const [first = '#'] = platformValue(meta.platform);
  const fill = platformValue(meta.color);
  // White has a luminance of 1 and gets dark letters. A colour that isn't "#" and six hex digits
  // has no luminance, counts as 0 and gets white ones.
  const onFill = (platformRelativeLuminance(fill) ?? 0) > 0.6 ? '#15151a' : '#ffffff';
  // Without a brand colour the tile is filled with `ink`, so the letters then use `onInk`.
  const letters = (
    <Text
      allowFontScaling={false}
      numberOfLines={1}
      style={[styles.letters, { fontSize: Math.round(size * 0.62), color: fill ? onFill : colors.onInk }]}
    >
      {platformValue(meta.mono) || first}
    </Text>
  );
  return svg ? <SvgPicture svg={svg} size={size} fallback={letters} /> : letters;
}

type PlatformTileProps = {
  meta: PlatformCard;
  size: number;
  /** Size of the logo in the tile. */
  mark: number;
};

export function PlatformTile({ meta, size, mark }: PlatformTileProps) {
  const { colors } = useTheme();
  const { fill } = usePlatformColors(meta);
  const square = { width: size, height: size, borderRadius: Math.round(size / 4) };
  return (
    <View style={[styles.tile, square, { backgroundColor: fill, borderColor: colors.border }]}>
      <PlatformMark meta={meta} size={mark} />
    </View>
  );
}

const styles = StyleSheet.create({
  letters: { fontWeight: '700', opacity: 0.92 },
  // The border keeps white brands visible on a light card.
  tile: {
    borderWidth: StyleSheet.hairlineWidth,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
});
