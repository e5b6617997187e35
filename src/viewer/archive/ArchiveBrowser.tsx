import { useMemo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { archiveExtension, entryMime } from '@/files/archiveTypes';
import { fileKindGlyph } from '@/files/cards/fileCardNames';
import { FolderPathBar } from '@/files/FolderPathBar';
import { storageSize } from '@/files/fileSize';
import { folderTrail, parentOf } from '@/files/folderPaths';
import { archiveEntryUrl } from '@/files/previewAddress';
import { shownFileName } from '@/files/shownFileName';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { useBackCloses } from '@/platform/screen/layers';
import { PillButton } from '@/ui/controls/PillButton';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useColumn } from '@/ui/layout/contentColumn';
import { useToast } from '@/ui/notices/useToast';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PreviewFailure, PreviewPending } from '@/viewer/PreviewNotice';
import { useFileReading } from '../fileReading';
import type { ViewerPage } from '../screen/ViewerContent';
import { VIEWER_COPY } from '../viewerCopy';
import { ARCHIVE_ROW_HEIGHT } from '../viewerLimits';
import { ArchiveRow } from './ArchiveRow';
import {
  ARCHIVE_ENTRY_MAX_BYTES,
  type ArchiveFile,
  type ArchiveFolder,
  type ArchiveListing,
  archiveChildren,
  archiveFolderAt,
  archiveItemCount,
  buildArchiveTree,
} from './archiveListing';
import { readArchiveListing } from './readArchiveListing';
import { useFolderScroll } from './useFolderScroll';

type ArchiveBrowserProps = Pick<ViewerPage, 'uri' | 'name' | 'attempt' | 'onRetry' | 'onOpen' | 'onGone'>;

const UNREADABLE_STATUS = 422;

export function ArchiveBrowser(props: ArchiveBrowserProps) {
  const { uri, name, attempt, onRetry, onOpen } = props;
  const { t } = useTranslation();
  const reading = useFileReading('entries', props, () => readArchiveListing(uri, attempt));
  if (reading.status === 'loading') return <PreviewPending {...reading} onRetry={onRetry} onOpen={onOpen} />;
  if (reading.status === 'ready') {
    if (reading.content.entries.length === 0)
      return <ArchiveNotice name={name} text={t('files.archiveEmpty')} />;
    return <FolderView {...props} listing={reading.content} />;
  }
  if (reading.httpStatus !== UNREADABLE_STATUS) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  return <ArchiveNotice name={name} text={t('files.archiveUnreadable')} alert onOpen={onOpen} />;
}

type NoticeProps = { name: string; text: string; alert?: boolean; onOpen?: () => void };

function ArchiveNotice({ name, text, alert = false, onOpen }: NoticeProps) {
  const { colors } = useTheme();
  const { openOther } = useCopy(VIEWER_COPY);
  return (
    <View style={styles.notice}>
      <Ionicons name="archive-outline" size={48} color={colors.textDim} />
      <Text numberOfLines={2} style={[styles.noticeName, { color: colors.text }]}>
        {shownFileName(name)}
      </Text>
      <Text
        accessibilityRole={alert ? 'alert' : undefined}
        style={[styles.small, styles.noticeText, { color: colors.textDim }]}
      >
        {text}
      </Text>
      {onOpen && <PillButton primary label={openOther} onPress={onOpen} style={styles.noticeButton} />}
    </View>
  );
}

type Row = { kind: 'up' } | ArchiveFolder | ArchiveFile;

const keyOf = (row: Row) => (row.kind === 'up' ? '..' : `${row.kind}:${row.path}`);
const layoutOf = (_: unknown, index: number) => ({
  length: ARCHIVE_ROW_HEIGHT,
  offset: ARCHIVE_ROW_HEIGHT * index,
  index,
});

function FolderView({ uri, name, listing }: ArchiveBrowserProps & { listing: ArchiveListing }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const toast = useToast();
  const viewer = useAttachmentViewer();
  const column = useColumn();
  const { path, goTo, list, handleScroll } = useFolderScroll();
  const root = useMemo(() => buildArchiveTree(listing.entries), [listing]);
  const rows = useMemo((): Row[] => {
    const children = archiveChildren(archiveFolderAt(root, path) ?? root);
    return path ? [{ kind: 'up' }, ...children] : children;
  }, [root, path]);

  const goUp = () => goTo(parentOf(path));
  const openFile = (file: ArchiveFile) => {
    if (file.encrypted) toast.info(t('files.archiveEncrypted'));
    else if (file.size > ARCHIVE_ENTRY_MAX_BYTES) toast.info(t('files.archiveTooLarge'));
    else {
      const item = { uri: archiveEntryUrl(uri, file.path), name: file.name, mime: entryMime(file.name) };
      viewer.open(item, { stack: true });
    }
  };

  const renderRow = ({ item }: { item: Row }) => {
    if (item.kind === 'up') {
      return <ArchiveRow icon="return-up-back-outline" name={t('files.archiveUp')} onPress={goUp} />;
    }
    if (item.kind === 'folder') {
      return (
        <ArchiveRow
          icon="folder-outline"
          name={item.name}
          detail={t('files.archiveItems', { count: archiveItemCount(item) })}
          onPress={() => goTo(item.path)}
        />
      );
    }
    return (
      <ArchiveRow
        icon={fileKindGlyph(archiveExtension(item.name))}
        name={item.name}
        detail={storageSize(item.size)}
        encrypted={item.encrypted}
        onPress={() => openFile(item)}
      />
    );
  };

  const { files, bytes, truncated } = listing;
  return (
    <View style={[styles.page, column]}>
      <View style={styles.summary}>
        <Text style={[styles.small, { color: colors.textDim }]}>
          {t('files.archiveSummary', { count: files, size: storageSize(bytes) })}
        </Text>
        {truncated && (
          <Text style={[styles.small, { color: colors.textDim }]}>{t('files.archiveTruncated')}</Text>
        )}
      </View>
      {folderTrail(path).map((folder) => (
        <OpenFolder key={folder.path} onBack={goUp} />
      ))}
      <FolderPathBar name={name} path={path} onOpen={goTo} />
      <FlatList
        ref={list}
        data={rows}
        keyExtractor={keyOf}
        renderItem={renderRow}
        getItemLayout={layoutOf}
        initialNumToRender={16}
        windowSize={9}
        onScroll={handleScroll}
        scrollEventThrottle={16}
        style={styles.list}
      />
    </View>
  );
}

/** Rendered once for each open folder, so that the back button closes them one by one. */
function OpenFolder({ onBack }: { onBack: () => void }) {
  useBackCloses(true, onBack);
  return null;
}

const styles = StyleSheet.create({
  page: { flex: 1, alignSelf: 'stretch' },
  summary: { paddingHorizontal: 16, paddingTop: 4 },
  small: { fontSize: 13, lineHeight: 19 },
  list: { flex: 1 },
  notice: { alignItems: 'center', padding: 32, gap: 4 },
  noticeName: { marginTop: 12, fontSize: 16, lineHeight: 22, fontWeight: '600', textAlign: 'center' },
  noticeText: { textAlign: 'center' },
  noticeButton: { marginTop: 16 },
});
