/*
 * Draws the picture that stands for a library file. Image files show their thumbnail alone. Other
 * files get a small tilted sheet with their extension, and a picture of their first page is laid
 * over it where the type has one. Both pictures take `cacheVersion` of the modification time and
 * size in their address, so a changed file can get a new address.
 */
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { cacheVersion } from '@/files/cacheVersion';
import { fileExtOf } from '@/files/cards/fileCardNames';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { PictureText } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { hasPageThumb, isImageFile, SLIDE_EXTS } from './fileThumbnails';

/** The server may still be rendering the first page of a new file. */
const PAGE_RETRY_DELAYS_MS = [8000, 20_000];
/** Height divided by width. Only the top of the page is visible. */
const PAGE_RATIO = Math.SQRT2;

/**
 * `width` and `height` are those of the box that the parent draws. The art is positioned
 * absolutely and takes no space in the layout, so the parent must have its own size and clip what
 * sticks out.
 */
type FileArtProps = {
  fileId?: string | null;
  name: string;
  mime?: string | null;
  modified?: string | null;
  size?: number | null;
  width: number;
  height: number;
  large?: boolean;
};

export function FileArt({ fileId, name, mime, modified, size, width, height, large = false }: FileArtProps) {
  const version = cacheVersion({ modified, size });
  // Without an id there is no thumbnail to ask for, so even an image falls through to the sheet.
  if (fileId && isImageFile(name, mime)) {
    return (
      <RetryingImage
        uri={api.kbThumbUrl(fileId, version)}
        containerStyle={[styles.corner, { width, height }]}
      />
    );
  }
  const ext = fileExtOf(name);
  // Slides keep the height of the box. Other pages get their full height and overflow at the
  // bottom: a 48 by 48 box gives ceil(48 × 1.414) = 68, of which the top 48 remain in view.
  // `Math.max` covers boxes taller than a page, so 100 by 200 stays 200 rather than 142.
  const pageHeight = SLIDE_EXTS.has(ext) ? height : Math.max(height, Math.ceil(width * PAGE_RATIO));
  // The sheet comes first so that the page picture lies on top of it. It remains visible for types
  // without such a picture.
  return (
    <>
      <FileGlyph label={ext.toUpperCase()} large={large} />
      {fileId && hasPageThumb(name) && (
        <RetryingImage
          uri={api.kbPageThumbUrl(fileId, version, large ? 480 : 240)}
          retryDelaysMs={PAGE_RETRY_DELAYS_MS}
          containerStyle={[styles.corner, { width, height: pageHeight }]}
        />
      )}
    </>
  );
}

type FileGlyphProps = {
  label?: string;
  icon?: IconName;
  large?: boolean;
};

/**
 * An icon takes precedence over the label. With neither, the sheet stays blank.
 */
export function FileGlyph({ label = '', icon, large = false }: FileGlyphProps) {
  const { colors, scheme } = useTheme();
  // Paper is plain white in the light scheme and takes the surface colour otherwise.
  const paper = {
    borderColor: colors.menuBorder,
    backgroundColor: scheme === 'light' ? '#FFFFFF' : colors.surface,
  };
  return (
    <View style={styles.middle}>
      <View style={[styles.sheet, large ? styles.largeSheet : styles.smallSheet, paper]}>
        {icon ? (
          <Ionicons name={icon} size={large ? 26 : 12} color={colors.textDim} />
        ) : (
          <PictureText
            numberOfLines={1}
            ellipsizeMode="clip"
            style={[
              large ? styles.largeLabel : styles.smallLabel,
              !large && label.length > 3 && styles.longLabel,
              { color: colors.textDim },
            ]}
          >
            {label}
          </PictureText>
        )}
      </View>
    </View>
  );
}

/**
 * `longLabel` follows `smallLabel` in the style list and so overrides its font size: "DOCX" is set
 * in 6 instead of 7 to fit the 22 wide sheet, while "PDF" keeps 7.
 */
const styles = StyleSheet.create({
  corner: { position: 'absolute', top: 0, left: 0 },
  middle: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  sheet: {
    alignItems: 'center',
    justifyContent: 'flex-end',
    borderWidth: 1,
    transform: [{ rotate: '-6deg' }],
  },
  largeSheet: { width: 56, height: 72, borderRadius: 6, paddingBottom: 10 },
  smallSheet: { width: 22, height: 29, borderRadius: 3, paddingBottom: 4 },
  largeLabel: { fontSize: 14, lineHeight: 18, fontWeight: '700' },
  smallLabel: { fontSize: 7, lineHeight: 9, fontWeight: '700' },
  longLabel: { fontSize: 6 },
});
