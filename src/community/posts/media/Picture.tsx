/*
 * Draws the preview of a post into a frame whose size the caller sets and clips. Apps, documents,
 * videos and other files each get their own arrangement, with an icon or a grey area where no
 * preview can be shown. For documents, the loaded size goes back through onPageSize, and the
 * caller answers with a new pageAspectRatio and height.
 */
import { StyleSheet, View } from 'react-native';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { fileExtOf } from '@/files/cards/fileCardNames';
import { Ionicons } from '@/ui/icons/Ionicons';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { FileGlyph } from '@/work/library/FileArt';
import { mediaName } from './mediaLayout';

/**
 * Waits between attempts to load a document's page, in milliseconds; the other previews keep the
 * defaults of RetryingImage.
 */
const PAGE_RETRIES_MS = [8000, 20_000];
/** Previews of apps have the shape of a phone. */
const APP_ASPECT_RATIO = 1 / 2.2;

type PictureProps = {
  post: CommunityPost;
  width: number;
  height: number;
  pageAspectRatio: number;
  onPageSize: (width: number, height: number) => void;
};

export function Picture({ post, width, height, pageAspectRatio, onPageSize }: PictureProps) {
  const { colors } = useTheme();
  const { kind, app, file } = post;
  const greyArea = <View style={[StyleSheet.absoluteFill, { backgroundColor: colors.surfaceAlt }]} />;
  /** The frame shows only the upper part of a high page. */
  const wholePage = (aspectRatio: number) => ({
    width,
    height: Math.max(height, Math.ceil(width / aspectRatio)),
  });

  if (kind === 'app') {
    if (app?.preview_url)
      return (
        <RetryingImage
          uri={app.preview_url}
          containerStyle={[styles.corner, wholePage(APP_ASPECT_RATIO)]}
          fallback={greyArea}
        />
      );
    return (
      <View style={[styles.middle, { backgroundColor: colors.surfaceAlt }]}>
        <Ionicons name="globe-outline" size={32} color={colors.textDim} />
      </View>
    );
  }

  const fileIcon = (
    <View style={[StyleSheet.absoluteFill, { backgroundColor: colors.surface }]}>
      <FileGlyph large label={fileExtOf(mediaName(post)).toUpperCase()} />
    </View>
  );
  // From here on file and its preview_url are present; the branches below rely on that.
  if (!file?.preview_url) return fileIcon;
  // The icon lies underneath and stays visible until the page covers it. At a width of 300 and a
  // ratio of 0.75 the page is 400 high, so a frame of 200 shows its upper half. A ratio of 2 gives
  // only 150, and the frame's 200 counts instead.
  if (file.type === 'document')
    return (
      <>
        {fileIcon}
        <RetryingImage
          uri={file.preview_url}
          retryDelaysMs={PAGE_RETRIES_MS}
          onLoadSize={onPageSize}
          containerStyle={[styles.corner, wholePage(pageAspectRatio)]}
        />
      </>
    );
  // A video falls back to the grey area, because the play sign is drawn on top in any case and
  // would cover the file icon.
  const isVideo = file.type === 'video';
  return (
    <>
      <RetryingImage
        uri={file.preview_url}
        containerStyle={StyleSheet.absoluteFill}
        fallback={isVideo ? greyArea : fileIcon}
      />
      {isVideo && (
        <View style={styles.middle}>
          <View style={styles.play}>
            <Ionicons name="play" size={26} color="#fff" />
          </View>
        </View>
      )}
    </>
  );
}

/**
 * The left padding of 3 moves the play triangle slightly to the right, since it looks off-center
 * when centered by its box.
 */
const styles = StyleSheet.create({
  corner: { position: 'absolute', top: 0, left: 0 },
  middle: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  play: {
    width: 52,
    height: 52,
    paddingLeft: 3,
    borderRadius: 26,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
});
