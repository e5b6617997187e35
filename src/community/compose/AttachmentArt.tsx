/*
 * Draws the picture of an attachment: `FileArt` for a file, and for an app its preview laid over a
 * globe icon. The globe shows wherever the preview doesn't cover it.
 */
import { StyleSheet, View } from 'react-native';
import { Ionicons } from '@/ui/icons/Ionicons';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { FileArt } from '@/work/library/FileArt';
import type { PostAttachment } from './attachments';

type AttachmentArtProps = {
  attachment: PostAttachment;
  /**
   * Side of the visible square. An app's preview is twice as high, so the parent has to clip it
   * with `overflow: 'hidden'`.
   */
  size: number;
  large?: boolean;
};

export function AttachmentArt({ attachment, size, large = false }: AttachmentArtProps) {
  const { colors } = useTheme();
  if (attachment.kind === 'file') {
    // The file's size in bytes is renamed, because `size` already means the side of the picture.
    const { id, title, mime, modified, size: bytes } = attachment;
    const file = { fileId: id, name: title, mime, modified, size: bytes };
    return <FileArt {...file} width={size} height={size} large={large} />;
  }
  return (
    <>
      <View style={styles.middle}>
        <Ionicons name="globe-outline" size={large ? 30 : 20} color={colors.textDim} />
      </View>
      {/* The preview image shows a whole phone screen. Only its upper part is visible. */}
      <RetryingImage
        uri={attachment.previewUrl ?? ''}
        containerStyle={[styles.corner, { width: size, height: 2 * size }]}
      />
    </>
  );
}

const styles = StyleSheet.create({
  middle: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  corner: { position: 'absolute', top: 0, left: 0 },
});
