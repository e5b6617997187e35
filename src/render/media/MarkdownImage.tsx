/*
 * Draws a picture of a markdown text in a box whose size is known before the picture loads.
 * `MarkdownImage` turns the source into an address, and `Picture` loads it through
 * `useImageReload`, which decides when to mount the image, when to wait and when to give up. Load,
 * progress and error events of the image flow back into that hook. Once loaded, a tap opens the
 * picture in the chat's gallery or in the viewer.
 */
import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { chatImageUrl, isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { renderedFileUri } from '@/files/viewerTarget';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { aspectRatioOf, rememberAspectRatio } from './aspectRatios';
import { CachedChatImage } from './CachedChatImage';
import { useOpenMedia } from './ChatMediaGallery';
import { generatedImageName } from './mediaIdentity';
import { useMediaWidth } from './mediaWidth';
import { useImageReload } from './useImageReload';

/**
 * Used until the picture has loaded once: a box 300 wide is then 200 high.
 */
const DEFAULT_ASPECT_RATIO = 1.5;

type MarkdownImageProps = {
  src: string;
  alt?: string;
  /**
   * Goes along with a tap, so that the gallery can tell equal pictures in several messages apart.
   */
  messageId?: string;
};

export function MarkdownImage(props: MarkdownImageProps) {
  // Without a usable address nothing is drawn. The key gives another source fresh state, so it
  // doesn't inherit the loaded flag, local copy or retry count of the previous one.
  const address = renderedFileUri({ name: props.src, uri: chatImageUrl(props.src) });
  return address ? <Picture key={props.src} {...props} address={address} /> : null;
}

function Picture({ src, alt, messageId, address }: MarkdownImageProps & { address: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const openMedia = useOpenMedia();
  const width = useMediaWidth();
  // Goes from false to true once and is reset only by a remount. It enables the tap, hides the
  // spinner and tells `useImageReload` to stop watching.
  const [isLoaded, setLoaded] = useState(false);
  // Stays null until the image reports its cached file. A tap before that opens the address
  // instead.
  const [localCopy, setLocalCopy] = useState<string | null>(null);
  const reload = useImageReload(address, !isLoaded);

  // The same size with and without a picture, so that nothing moves after a failure.
  const size = { width, height: width / (aspectRatioOf(src) ?? DEFAULT_ASPECT_RATIO) };

  // Only the app's own media offer another try by hand. Pictures from elsewhere show their alt
  // text, or a general label if there is none.
  if (reload.gaveUp) {
    const missingStyle = [styles.stage, styles.missing, size, { backgroundColor: colors.surfaceHi }];
    return isOwnMediaUrl(src) ? (
      <View style={missingStyle}>
        <TryAgain onPress={reload.tryAgain} />
      </View>
    ) : (
      <Missing name={alt || t('fileCard.kind_image')} style={missingStyle} />
    );
  }

  // `src` stays as written in the message, because the gallery derives the picture's identity from
  // it. `args` is what the viewer shows for this picture, with the cached file preferred.
  const open = () =>
    openMedia({
      src,
      kind: 'image',
      messageId,
      args: {
        uri: localCopy ?? address,
        sourceUri: address,
        name: generatedImageName(address),
        kind: 'image',
      },
    });
  return (
    <Touchable
      accessibilityLabel={alt || t('fileCard.kind_image')}
      accessibilityState={{ busy: !isLoaded, disabled: !isLoaded }}
      disabled={!isLoaded}
      onPress={open}
      style={[styles.stage, size, { backgroundColor: colors.surfaceHi }]}
    >
      {!reload.willRetry && (
        <CachedChatImage
          key={reload.attempt}
          uri={address}
          resizeMode="contain"
          accessible={false}
          onLoadStart={reload.noteProgress}
          onProgress={reload.noteProgress}
          onLoad={({ source }) => {
            const { width: pictureWidth, height: pictureHeight } = source;
            // A side of zero would store a ratio of 0, Infinity or NaN and break the height. A
            // picture of 100 × 200 stores 0.5, so a box 300 wide becomes 600 high. The map doesn't
            // cause a render by itself; the state change below does, and the box then takes its
            // new shape.
            if (pictureWidth > 0 && pictureHeight > 0) rememberAspectRatio(src, pictureWidth / pictureHeight);
            setLoaded(true);
          }}
          onError={reload.noteFailure}
          onCacheReady={setLocalCopy}
          style={[StyleSheet.absoluteFill, styles.picture]}
        />
      )}
      {!isLoaded && (
        <View style={styles.spinner}>
          <Spinner color={colors.accent} />
        </View>
      )}
    </Touchable>
  );
}

/**
 * Takes the place of a picture that can't be had. It is one accessible element with the role of an
 * image, so a screen reader reads the name once.
 */
function Missing({ name, style }: { name: string; style: StyleProp<ViewStyle> }) {
  const { colors, font } = useTheme();
  return (
    <View accessible accessibilityRole="image" accessibilityLabel={name} style={style}>
      <Ionicons name="image-outline" size={24} color={colors.textDim} />
      <Text numberOfLines={2} style={[font.label, styles.name, { color: colors.textDim }]}>
        {name}
      </Text>
    </View>
  );
}

/**
 * Sits inside the box of the failed picture, so the box keeps its size while the user decides.
 */
function TryAgain({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel={t('chat.imageLoadFailed')}
      onPress={onPress}
      style={[styles.tryAgain, { backgroundColor: colors.accentSoft, borderColor: colors.border }]}
    >
      <Ionicons name="refresh" size={16} color={colors.accent} />
      <Text style={[styles.tryAgainText, { color: colors.accent }]}>{t('chat.imageLoadFailed')}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  stage: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    marginVertical: 6,
    borderRadius: 10,
    overflow: 'hidden',
  },
  picture: { backgroundColor: 'transparent' },
  spinner: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  missing: { alignItems: 'center', justifyContent: 'center', gap: 8, paddingHorizontal: 16 },
  name: { textAlign: 'center' },
  tryAgain: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 44,
    paddingHorizontal: 14,
    borderRadius: 22,
    borderWidth: StyleSheet.hairlineWidth,
  },
  tryAgainText: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
});
