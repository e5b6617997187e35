import { StyleSheet, useWindowDimensions } from 'react-native';
import { screenSize } from '@/platform/screen/screenSize';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { maxSharpScale } from './zoomTransform';

/**
 * Android decodes pictures at the size of their view, which blurs small text when the picture is enlarged.
 * This view is larger and scaled down, so its picture is sharp.
 */
export function SharpPicture({ uri }: { uri: string }) {
  const { width, height } = useWindowDimensions();
  const ratio = screenSize.pixelRatio();
  const magnification = maxSharpScale({ width: width * ratio, height: height * ratio });
  const size = `${100 * magnification}%` as const;
  const edge = `${-50 * (magnification - 1)}%` as const;
  const layout = {
    width: size,
    height: size,
    left: edge,
    top: edge,
    transform: [{ scale: 1 / magnification }],
  };
  return <CachedChatImage uri={uri} resizeMode="contain" style={[styles.picture, layout]} />;
}

const styles = StyleSheet.create({ picture: { position: 'absolute', backgroundColor: 'transparent' } });
