import { useEffect, useState } from 'react';
import { SectionList, StyleSheet, View } from 'react-native';
import { computerFileRoute } from '@/computers/computerRoutes';
import { libraryFilePreview } from '@/files/libraryFilePreview';
import type { LibraryFileRef } from '@/files/saving/shareStoredFile';
import { shownFileName } from '@/files/shownFileName';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { countedText } from '@/i18n/countedText';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { pushPage } from '@/navigation/openRoutes';
import { ShareWorkSheet } from '@/sharing/ShareWorkSheet';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { SELECT_ICON } from '@/ui/icons/menuIcons';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { DateBucket } from '@/work/library/dateBuckets';
import { LibraryMultiSelectBar, SELECT_BAR_PADDING } from '@/work/library/LibraryMultiSelectBar';
import { libraryFileRef } from '@/work/library/libraryFileRef';
import type { LibraryFile } from '@/work/library/libraryFiles';
import { useWorkspaceFiles } from './useWorkspaceFiles';
import { WorkspaceFileRow } from './WorkspaceFileRow';
import type { WorkspaceFilesFilter } from './workspaceFileGroups';
import { WORKSPACE_FILES_COPY } from './workspaceFilesCopy';

type WorkspaceFilesSelection = { title: string; count: number; onCancel: () => void };

type WorkspaceFilesProps = Omit<WorkspaceFilesFilter, 'sourceFiles'> & {
  /** A new value refetches the files. */
  refreshKey?: number;
  onUpload?: () => void;
  /**
   * For pages that show the selection in their own header. Called with null outside of selection mode. Must be the
   * same function on every render.
   */
  onSelectionChange?: (selection: WorkspaceFilesSelection | null) => void;
};

const HEADINGS = {
  today: 'messages.groupToday',
  yesterday: 'messages.groupYesterday',
  week: 'messages.groupWeek',
  month: 'messages.groupMonth',
  older: 'messages.groupOlder',
} as const satisfies Record<DateBucket, TextKey>;

type Sheet =
  | { type: 'menu'; file: LibraryFile; anchor: MenuAnchor }
  | { type: 'sharing'; file: LibraryFileRef }
  | { type: 'deletion'; files: readonly LibraryFile[]; isSelection: boolean };

export function WorkspaceFiles(props: WorkspaceFilesProps) {
  const { search = '', kind = 'all', source = null, refreshKey = 0, onUpload, onSelectionChange } = props;
  const { t } = useTranslation();
  const copy = useCopy(WORKSPACE_FILES_COPY);
  const { colors } = useTheme();
  const viewer = useAttachmentViewer();
  const list = useWorkspaceFiles({ search, kind, source, refreshKey });
  const { selecting, picked, start, toggle, exit } = list.selection;
  const [sheet, setSheet] = useState<Sheet | null>(null);
  const close = () => setSheet(null);

  const count = list.pickedFiles.length;
  const title = countedText(copy.selCount, count);
  useEffect(() => {
    onSelectionChange?.(selecting ? { title, count, onCancel: exit } : null);
  }, [onSelectionChange, selecting, title, count, exit]);
  useEffect(() => () => onSelectionChange?.(null), [onSelectionChange]);

  const press = (file: LibraryFile) => {
    const { file_id: fileId, name, mime_type: mime, modified, size } = file;
    if (!fileId) return;
    if (selecting) toggle(fileId);
    else viewer.open(libraryFilePreview({ fileId, name: name ?? '', mime, modified, size }));
  };
  const itemsOf = (file: LibraryFile): MenuItem[] => {
    const { file_id: fileId, source_conversation_id, workspace_path: path } = file;
    const fileRef = libraryFileRef(file);
    const chatItems: MenuItem[] =
      fileId && source_conversation_id
        ? [
            {
              label: copy.viewInChat,
              icon: 'chatbubble-ellipses-outline',
              onPress: () => void list.viewInChat(fileId),
            },
          ]
        : [];
    const computerItems: MenuItem[] = path
      ? [
          {
            label: t('computer.showOnComputer'),
            icon: 'desktop-outline',
            onPress: () => pushPage(computerFileRoute(path)),
          },
        ]
      : [];
    return [
      { label: copy.menuShare, icon: 'share-outline', onPress: () => void list.share([file]) },
      ...(fileRef
        ? [
            {
              label: t('share.shareLink'),
              icon: 'link-outline',
              onPress: () => afterSheetClose(() => setSheet({ type: 'sharing', file: fileRef })),
            } as const,
          ]
        : []),
      ...chatItems,
      ...computerItems,
      { label: copy.menuMulti, icon: SELECT_ICON, onPress: () => start(fileId ?? undefined) },
      {
        label: copy.del,
        icon: 'trash-outline',
        destructive: true,
        onPress: () =>
          afterSheetClose(() => setSheet({ type: 'deletion', files: [file], isSelection: false })),
      },
    ];
  };

  const isUnfiltered = !search.trim() && !source;
  const emptyState = () => {
    if (list.hasFailed) return null;
    if (list.isLoading) return <LateSpinner after={200} />;
    if (onUpload && isUnfiltered) {
      return <EntryCard icon="cloud-upload-outline" title={copy.uploadFiles} onPress={onUpload} />;
    }
    const text = search.trim() ? copy.noMatch : source ? copy.noSourceFiles : copy.empty;
    return <Text style={[styles.note, { color: colors.textDim }]}>{text}</Text>;
  };
  return (
    <View style={styles.fill}>
      {selecting && !onSelectionChange && (
        <View style={[styles.head, { borderBottomColor: colors.border }]}>
          <Text accessibilityRole="header" style={[styles.headTitle, { color: colors.text }]}>
            {title}
          </Text>
          <Touchable onPress={exit} style={styles.cancel}>
            <Text style={[styles.cancelLabel, { color: colors.text }]}>{copy.cancel}</Text>
          </Touchable>
        </View>
      )}
      <SectionList
        sections={list.groups}
        keyExtractor={({ file_id, path }, index) => file_id || path || String(index)}
        stickySectionHeadersEnabled={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingBottom: selecting ? SELECT_BAR_PADDING : 24 }}
        ListHeaderComponent={
          <>
            {list.hasFailed && (
              <SettingsFeedback error={copy.fail} onRetry={list.refetch} retrying={list.isFetching} />
            )}
            {!selecting && isUnfiltered && kind === 'all' && (
              <EntryCard
                icon="desktop-outline"
                title={t('computer.cloudComputer')}
                detail={t('computer.libraryEntry')}
                onPress={() => pushPage('/computer-files')}
              />
            )}
          </>
        }
        ListEmptyComponent={<View style={styles.empty}>{emptyState()}</View>}
        renderSectionHeader={({ section }) => (
          <Text accessibilityRole="header" aria-level={2} style={[styles.heading, { color: colors.textDim }]}>
            {t(HEADINGS[section.key])}
          </Text>
        )}
        renderItem={({ item, index, section }) => (
          <WorkspaceFileRow
            file={item}
            showsSource={source === null}
            selecting={selecting}
            picked={picked.has(item.file_id ?? '')}
            isLast={index === section.data.length - 1}
            onPress={() => press(item)}
            onMenu={(anchor) => selecting || setSheet({ type: 'menu', file: item, anchor })}
          />
        )}
      />
      {selecting && (
        <LibraryMultiSelectBar
          deleteLabel={copy.del}
          deleteEnabled={count > 0}
          onDelete={() => setSheet({ type: 'deletion', files: list.pickedFiles, isSelection: true })}
          secondaryLabel={copy.menuShare}
          secondaryEnabled={count > 0}
          onSecondary={() => void list.share(list.pickedFiles)}
        />
      )}
      <SheetMenu
        visible={sheet?.type === 'menu'}
        anchor={sheet?.type === 'menu' ? sheet.anchor : null}
        items={sheet?.type === 'menu' ? itemsOf(sheet.file) : []}
        onClose={close}
      />
      <ShareWorkSheet
        work={sheet?.type === 'sharing' ? { kind: 'file', file: sheet.file } : null}
        onClose={close}
      />
      {sheet?.type === 'deletion' && (
        <ConfirmSheet
          visible
          title={sheet.isSelection ? countedText(copy.delManyConfirm, sheet.files.length) : copy.delConfirm}
          message={sheet.isSelection ? undefined : shownFileName(sheet.files[0]?.name)}
          messageLines={2}
          confirmLabel={copy.del}
          onClose={close}
          onConfirm={() => void list.remove(sheet.files)}
        />
      )}
    </View>
  );
}

type EntryCardProps = { icon: IconName; title: string; detail?: string; onPress: () => void };

function EntryCard({ icon, title, detail, onPress }: EntryCardProps) {
  const { colors } = useTheme();
  return (
    <Touchable onPress={onPress} style={[styles.card, { backgroundColor: colors.surfaceAlt }]}>
      <Ionicons name={icon} size={22} color={colors.text} />
      <View style={styles.cardWords}>
        <Text style={[styles.cardTitle, { color: colors.text }]}>{title}</Text>
        {!!detail && (
          <Text numberOfLines={1} style={[styles.cardDetail, { color: colors.textDim }]}>
            {detail}
          </Text>
        )}
      </View>
      <Ionicons name="chevron-forward" size={18} color={colors.textDim} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  head: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  headTitle: { flex: 1, fontSize: 14, fontWeight: '600' },
  cancel: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 8 },
  cancelLabel: { fontSize: 14 },
  heading: { paddingTop: 16, paddingBottom: 4, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  empty: { minHeight: 60, justifyContent: 'center' },
  note: { fontSize: 13, lineHeight: 19 },
  card: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 14,
    borderRadius: 14,
    marginTop: 4,
  },
  cardWords: { flex: 1, minWidth: 0 },
  cardTitle: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  cardDetail: { fontSize: 13, lineHeight: 18 },
});
