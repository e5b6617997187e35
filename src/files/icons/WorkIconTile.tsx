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
  const [failedAddress, setFailedAddress] = useState<string | null>(null);
  const address = icon?.icon_url;
  if (!address || address === failedAddress) return fallback;
  const frame = {
    width: size,
    height: size,
    borderRadius: radius,
    backgroundColor: icon.icon_bg ?? undefined,
  };
  return (
    <View style={[styles.frame, frame, style]}>
      <Image
        accessibilityLabel=""
        source={mediaImageSource(address)}
        cachePolicy="memory-disk"
        contentFit="cover"
        onError={() => setFailedAddress(address)}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flexShrink: 0, overflow: 'hidden' } });
