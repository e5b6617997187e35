import { StyleSheet, View } from 'react-native';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { FileArt, FileGlyph } from '@/work/library/FileArt';
import { isImageFile } from '@/work/library/fileThumbnails';
import { sharedFileExt } from '@/work/works-list/workCategories';
import type { LibraryDoc, WorkRow } from '@/work/works-list/workRecords';
import { isDisabled } from './workTexts';

/** A preview shows a whole page, of which only the top is visible. */
const PREVIEW_HEIGHT_RATIO = 2.2;

type ArtSize = { width: number; height: number; large: boolean };

/** The picture of a work: its icon, a preview or a symbol with the file's extension. */
export function WorkArt({ row, ...box }: ArtSize & { row: WorkRow }) {
  const { kind, item } = row;
  const { colors } = useTheme();
  const { width, height, large } = box;
  // Shared by somebody else.
  if (kind === 'grant')
    return item.kind === 'chat' ? (
      <FileGlyph icon="chatbubble-ellipses-outline" large={large} />
    ) : (
      <FileGlyph label={sharedFileExt(item).toUpperCase()} large={large} />
    );
  // A picture shows itself, even if the server sends an icon for it.
  if (kind === 'doc' && isImageFile(row.title, item.mime_type)) return <DocArt doc={item} {...box} />;
  if (item.icon_url) {
    return (
      <View style={[styles.fill, { backgroundColor: item.icon_bg || colors.surfaceHi }]}>
        <RetryingImage uri={item.icon_url} containerStyle={{ width: height, height }} />
      </View>
    );
  }
  if (kind === 'doc') return <DocArt doc={item} {...box} />;
  if (!item.preview_url) return <FileGlyph large={large} />;
  return (
    <RetryingImage
      uri={item.preview_url}
      containerStyle={[
        styles.corner,
        { width, height: Math.ceil(width * PREVIEW_HEIGHT_RATIO), opacity: isDisabled(row) ? 0.5 : 1 },
      ]}
    />
  );
}

const DocArt = ({ doc, ...box }: ArtSize & { doc: LibraryDoc }) => (
  <FileArt
    fileId={doc.file_id}
    name={doc.name ?? ''}
    mime={doc.mime_type}
    modified={doc.modified}
    size={doc.size}
    {...box}
  />
);

const styles = StyleSheet.create({
  fill: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  corner: { position: 'absolute', top: 0, left: 0 },
});
