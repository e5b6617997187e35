import { Image, type ImageContentFit, type ImageStyle } from 'expo-image';
import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { pictureAccess } from './pictureAccess';
import { useImageRetry } from './useImageRetry';

type PictureProps = {
  uri: string;
  imageStyle?: StyleProp<ImageStyle>;
  resizeMode?: ImageContentFit;
  /** Without a label, the picture is decoration and hidden from screen readers. */
  accessibilityLabel?: string;
  retryDelaysMs?: readonly number[];
  onLoadSize?: (width: number, height: number) => void;
};

type RetryingImageProps = PictureProps & {
  fallback?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
};

export const RetryingImage = ({ fallback, containerStyle, ...picture }: RetryingImageProps) => (
  <View style={[containerStyle, styles.frame]}>
    {fallback}
    {picture.uri !== '' && <Picture key={picture.uri} {...picture} />}
  </View>
);

function Picture({ retryDelaysMs, ...picture }: PictureProps) {
  const { attempt, failed, noteFailure } = useImageRetry(retryDelaysMs);
  return failed ? null : <Attempt key={attempt} {...picture} onFailure={noteFailure} />;
}

type AttemptProps = Omit<PictureProps, 'retryDelaysMs'> & { onFailure: () => void };

function Attempt({
  uri,
  imageStyle,
  resizeMode = 'cover',
  accessibilityLabel = '',
  onLoadSize,
  onFailure,
}: AttemptProps) {
  // Fixed at mount: a new access token must not reload a visible picture.
  const [source] = useState(() => pictureAccess().sourceOf(uri));
  return (
    <Image
      source={source}
      cachePolicy="memory-disk"
      contentFit={resizeMode}
      accessibilityLabel={accessibilityLabel}
      style={[StyleSheet.absoluteFill, imageStyle]}
      onLoad={({ source: { width, height } }) => {
        if (width > 0 && height > 0) onLoadSize?.(width, height);
      }}
      onError={() => {
        onFailure();
        pictureAccess().noteFailure(source);
      }}
    />
  );
}

const styles = StyleSheet.create({ frame: { overflow: 'hidden' } });
