/*
 * Lets the user choose what a post shows: one of their apps, a workspace file or a photo from the
 * album. Apps and files come from two queries, are turned into rows of one shape and filtered by
 * the search text, and a press hands the attachment over at once. A photo takes a longer path: the
 * sheet closes, the photo library opens, and the attachment is handed over only after the upload.
 * The photo is kept in storage meanwhile, so an interrupted upload can be taken up again.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { pickFor, useLostPick } from '@/composer/attachments/lostPicks';
import { pickOneImageFromLibrary } from '@/composer/attachments/pickers';
import { type useKeptFile, useRestoredFile } from '@/composer/drafts/useKeptFile';
import { myAppsQuery } from '@/files/myApps';
import { FileTooLargeError, type PickedFile } from '@/files/pickedFile';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { selectionAsync } from '@/platform/screen/haptics';
import { Spinner } from '@/ui/controls/Spinner';
import { UnderlineTabs } from '@/ui/controls/Tabs';
import { Touchable } from '@/ui/controls/Touchable';
import { SearchField } from '@/ui/header/SearchField';
import { Ionicons } from '@/ui/icons/Ionicons';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useToast } from '@/ui/notices/useToast';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { BottomSheet } from '@/ui/sheets/BottomSheet';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { workspaceFilesQuery } from '@/work/library/libraryFiles';
import { AttachmentArt } from './AttachmentArt';
import { type AttachmentRow, appRows, fileRows, matchingRows, type PostAttachment } from './attachments';
import { uploadAlbumPhoto } from './uploadAlbumPhoto';

/**
 * Used for the picture and for the box that clips it, so the two always match.
 */
const ART_SIZE = 44;
/** Android may end the app while the photo picker is open. The photo is then delivered under this name. */
const PICKER_NAME = 'post';

type AttachPickerProps = {
  visible: boolean;
  onClose: () => void;
  /**
   * Called before `onClose` for a row, but for a photo only after its upload, when the sheet has
   * long been closed.
   */
  onPick: (attachment: PostAttachment) => void;
  /** Keeps a photo until its upload has ended. */
  photo: ReturnType<typeof useKeptFile>;
  /**
   * Every call with true is followed by one with false, also after a failure. False may come
   * alone, when no photo was chosen.
   */
  onUploading?: (isUploading: boolean) => void;
};

export default function AttachPicker({ visible, onClose, onPick, photo, onUploading }: AttachPickerProps) {
  const strings = useCommunityStrings();
  const { font } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // Also the key of the list below, so switching tabs mounts a new list that starts at the top
  // instead of at the other tab's scroll position.
  const [tab, setTab] = useState<PostAttachment['kind']>('app');
  const [search, setSearch] = useState('');
  const source = useRows(tab, visible);
  const matching = useMemo(() => matchingRows(source.rows, search), [source.rows, search]);
  // Called here and not inside the sheet's content, so an upload goes on while the sheet is
  // closed, provided the picker itself stays mounted.
  const addPhoto = useAlbumPhoto(onPick, photo, onUploading);
  // Spaces alone don't count as a search: they neither hide the album row nor change the empty
  // text.
  const isSearching = search.trim() !== '';
  const pick = ({ attachment }: AttachmentRow) => {
    void selectionAsync();
    onPick(attachment);
    onClose();
  };
  const emptyText = tab === 'app' ? strings.pickEmptyWorks : strings.pickEmptyFiles;
  return (
    <BottomSheet visible={visible} onClose={onClose} scrollable={false} contentStyle={styles.sheet}>
      <SheetHeading style={[font.title, styles.title]}>{strings.pickTitle}</SheetHeading>
      <UnderlineTabs
        value={tab}
        onChange={setTab}
        tabs={[
          { key: 'app', label: strings.pickWorks },
          { key: 'file', label: strings.pickFiles },
        ]}
        inset={0}
        style={styles.tabs}
      />
      <SearchField header value={search} onChangeText={setSearch} placeholder={strings.pickSearch} />
      <FlatList
        key={tab}
        data={matching}
        keyExtractor={({ attachment }) => attachment.id}
        renderItem={({ item }) => <Row row={item} onPress={() => pick(item)} />}
        ListHeaderComponent={
          tab === 'file' && !isSearching ? (
            <AlbumRow
              onPress={() => {
                // The order matters: the photo library is opened only after this sheet has been
                // told to close, so the two don't compete for the screen.
                onClose();
                afterSheetClose(() => void addPhoto());
              }}
            />
          ) : null
        }
        ListEmptyComponent={
          source.isLoading || source.isFailed ? (
            <Pending {...source} />
          ) : (
            <EmptyNote text={isSearching ? strings.noResults : emptyText} />
          )
        }
        initialNumToRender={12}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
        style={styles.list}
        contentContainerStyle={{ paddingBottom: bottom + 16 }}
      />
    </BottomSheet>
  );
}

/**
 * Supplies the rows of the shown tab and the state of the query behind them. Nothing is fetched
 * until the sheet is visible, and files wait until their tab is opened.
 */
function useRows(tab: PostAttachment['kind'], visible: boolean) {
  const apps = useQuery({ ...myAppsQuery, enabled: visible });
  const files = useQuery({ ...workspaceFilesQuery, enabled: visible && tab === 'file' });
  // Memoized so that the row arrays keep their identity between renders. Otherwise the filtering
  // in `AttachPicker` would run again on each one.
  const appList = useMemo(() => appRows(apps.data ?? []), [apps.data]);
  const fileList = useMemo(() => fileRows(files.data?.files ?? []), [files.data]);
  const shownQuery = tab === 'app' ? apps : files;
  // Data from an earlier load wins over a failure: if a later refetch fails, the old rows stay and
  // neither the error nor the spinner is shown. With no data exactly one of `isFailed` and
  // `isLoading` is true.
  const isFailed = !shownQuery.data && hasLoadFailed(shownQuery);
  return {
    rows: tab === 'app' ? appList : fileList,
    isLoading: !shownQuery.data && !isFailed,
    isFailed,
    isRetrying: shownQuery.isFetching,
    retry: () => void shownQuery.refetch(),
  };
}

/**
 * Returns the function that starts a new choice, and also takes up photos left over from before.
 * All three sources go through `add`, so they share the upload, the error messages and the
 * cleanup.
 */
function useAlbumPhoto(
  onPick: AttachPickerProps['onPick'],
  [unfinishedPhoto, keepPhoto]: AttachPickerProps['photo'],
  onUploading: AttachPickerProps['onUploading'],
) {
  const { uploadFailed } = useCommunityStrings();
  const toast = useToast();
  // Takes a function rather than a photo, so that an error while choosing, such as a file that is
  // too large, is caught here as well.
  const add = async (choose: () => Promise<PickedFile | null>) => {
    try {
      const photo = await choose();
      // Null means that nothing was chosen. This is no error, and `finally` still runs.
      if (!photo) return;
      // Stored before the upload begins, so that the photo isn't lost if the app ends halfway.
      keepPhoto(photo);
      onUploading?.(true);
      onPick(await uploadAlbumPhoto(photo));
    } catch (error) {
      // The message of a size error is already written for the user. The text of other errors
      // isn't, so a general one replaces it.
      toast.errorAsWritten(error instanceof FileTooLargeError ? error.message : uploadFailed);
    } finally {
      // Cleared after a failure too: a photo that couldn't be uploaded isn't tried again later,
      // and the user has to choose it anew.
      keepPhoto(null);
      onUploading?.(false);
    }
  };
  // The photo is already there, so `choose` only passes it on. It is stored again and cleared when
  // its upload ends.
  useRestoredFile(unfinishedPhoto, (photo) => add(async () => photo));
  // An empty list gives null, which `add` treats as nothing chosen.
  useLostPick(PICKER_NAME, ([photo = null]) => add(async () => photo));
  // Uses the same name as the line above, since a pick is found again only under the name it was
  // started with.
  return () => add(() => pickFor(PICKER_NAME, pickOneImageFromLibrary));
}

type PendingProps = Pick<ReturnType<typeof useRows>, 'isFailed' | 'isRetrying' | 'retry'>;

/**
 * Stands in for the rows while there are none to show: a spinner during the first load, and a
 * message with a retry button once it has failed.
 */
function Pending({ isFailed, isRetrying, retry }: PendingProps) {
  const { t } = useTranslation();
  if (!isFailed) return <Spinner style={styles.wait} />;
  return <SettingsFeedback error={t('common.loadFailed')} retrying={isRetrying} onRetry={retry} />;
}

/**
 * An app without a usable title is called by its kind, a file by a dash. An empty subtitle is left
 * out altogether, so the name is centered against the picture.
 */
function Row({ row: { attachment, subtitle }, onPress }: { row: AttachmentRow; onPress: () => void }) {
  const { kindApp } = useCommunityStrings();
  const { colors } = useTheme();
  return (
    <Touchable onPress={onPress} style={styles.row}>
      <View style={[styles.art, { backgroundColor: colors.surfaceAlt }]}>
        <AttachmentArt attachment={attachment} size={ART_SIZE} />
      </View>
      <View style={styles.words}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {shownFileName(attachment.title) || (attachment.kind === 'app' ? kindApp : '—')}
        </Text>
        {subtitle !== '' && (
          <Text numberOfLines={1} style={[styles.line, { color: colors.textDim }]}>
            {subtitle}
          </Text>
        )}
      </View>
    </Touchable>
  );
}

/**
 * Heads the file tab and disappears during a search, as it isn't a result.
 */
function AlbumRow({ onPress }: { onPress: () => void }) {
  const { pickAlbum } = useCommunityStrings();
  const { colors } = useTheme();
  return (
    <Touchable onPress={onPress} style={styles.row}>
      <View style={[styles.art, styles.album, { borderColor: colors.borderHi }]}>
        <Ionicons name="images-outline" size={20} color={colors.text} />
      </View>
      <Text style={[styles.words, styles.name, { color: colors.text }]}>{pickAlbum}</Text>
      <Ionicons name="chevron-forward" size={18} color={colors.textDim} />
    </Touchable>
  );
}

/**
 * The sheet has a fixed height, so it doesn't resize as the search shortens the list, and `list`
 * takes what the other parts leave. Its bottom padding is 0 because the list adds the safe area
 * itself, which lets rows scroll down to the screen's edge.
 */
const styles = StyleSheet.create({
  sheet: { height: 600, paddingBottom: 0 },
  title: { marginRight: 40 },
  tabs: { marginTop: 4, marginBottom: 12 },
  list: { flex: 1, marginTop: 4 },
  wait: { paddingVertical: 48 },
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  art: { width: ART_SIZE, height: ART_SIZE, borderRadius: radius.sm, overflow: 'hidden' },
  album: { borderWidth: 1, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22 },
  line: { fontSize: 13, lineHeight: 18 },
});
