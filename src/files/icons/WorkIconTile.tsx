import { Image } from 'expo-image';
import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { mediaImageSource } from '@/api/addresses/mediaAddresses';
import type { WorkIcon } from './workIcons';

type WorkIconTileProps = {
  icon: WorkIcon | null;
  size?: number;
  radius?: number;
  fallback?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

export function WorkIconTile({ icon, size = 44, radius = 11, fallback = null, style }: WorkIconTileProps) {
  const [broken, setBroken] = useState<string | null>(null);
  const address = icon?.icon_url;
  if (!address || address === broken) return fallback;
  const box = { width: size, height: size, borderRadius: radius, backgroundColor: icon.icon_bg ?? undefined };
  return (
    <View style={[styles.box, box, style]}>
      <Image
        accessibilityLabel=""
        source={mediaImageSource(address)}
        cachePolicy="memory-disk"
        contentFit="cover"
        onError={() => setBroken(address)}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const styles = StyleSheet.create({ box: { flexShrink: 0, overflow: 'hidden' } });
