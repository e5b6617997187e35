import { memo } from 'react';
import { type ColorValue, StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { brandSvg } from './brandSvg';
import { SvgPicture } from './SvgPicture';
import type { BrandLogo } from './sanitizeBrandSvg';

export type Brand = {
  logo?: BrandLogo | null;
  color?: ColorValue | null;
  /** One or two letters, for a brand without a logo. */
  mono?: string | null;
};

type ConnectorBrandProps = { brand: Brand; size?: number; radius?: number };

export function ConnectorBrand({ brand, size = 40, radius = 10 }: ConnectorBrandProps) {
  return (
    <Tile
      svg={brandSvg(brand.logo)}
      color={brand.color ?? undefined}
      mono={brand.mono ?? ''}
      size={size}
      radius={radius}
    />
  );
}

type TileProps = { svg: string | null; color?: ColorValue; mono: string; size: number; radius: number };

/** Memoized: the server often sends equal brands as new objects. */
const Tile = memo(function Tile({ svg, color, mono, size, radius }: TileProps) {
  const inner = Math.round(size * 0.5);
  const letters = (
    <Text
      allowFontScaling={false}
      style={[styles.mono, { fontSize: inner * (mono.length > 1 ? 0.62 : 0.8) }]}
    >
      {mono}
    </Text>
  );
  return (
    <View style={[styles.tile, { width: size, height: size, borderRadius: radius, backgroundColor: color }]}>
      {svg ? <SvgPicture svg={svg} size={inner} fallback={letters} /> : letters}
    </View>
  );
});

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  mono: { color: '#fff', fontWeight: '700' },
});
