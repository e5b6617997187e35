/*
 * Lets users tick files of their library in a sheet and returns them through `onDone`. The loaded
 * entries pass through two filters: `files` keeps what may be chosen at all, and `matches` narrows
 * that to the search text for display. The selection is a set of ids held apart from both, so
 * searching never changes it. On confirmation the ids come from the set and the file records from
 * `files`. Closing is up to the caller, who controls `visible`.
 */
import { useQuery } from '@tanstack/react-query';
import { memo, useCallback, useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { api } from '@/api/api';
import { shownFileName } from '@/files/shownFileName';
import { userErrorMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { toggled } from '@/lib/changedCopies';
import { foldText } from '@/lib/foldText';
import { hasLoadFailed } from '@/lib/queryStatus';
import { HeaderError } from '@/ui/controls/ErrorLine';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { useAttempt } from '@/ui/controls/useAttempt';
import { SearchField } from '@/ui/header/SearchField';
import { Ionicons } from '@/ui/icons/Ionicons';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SelectTick } from '@/ui/selection/SelectionActions';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { SheetHeader, useSheetPadding } from '@/ui/sheets/SheetHeader';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { fileBadge } from './fileBadge';
import type { LibraryFile } from './libraryFiles';
import { modifiedLabel } from './modifiedLabel';

type LibraryPickerProps = {
  visible: boolean;
  /** Ids of files that can't be chosen. */
  exclude: ReadonlySet<string>;
  /**
   * Called by the cancel button and by the system's request to close, such as Android's back
   * button. The picker doesn't call it after a successful `onDone`, so the caller has to hide the
   * picker then.
   */
  onClose: () => void;
  /**
   * `ids` are in the order of selection, `files` in the order of the list. If the promise rejects, the picker
   * stays open with its selection.
   */
  onDone: (ids: readonly string[], files: readonly LibraryFile[]) => Promise<unknown>;
  /**
   * Without it the upload row is left out.
   */
  onUpload?: () => void;
};

/** Unmounted while closed, so that each selection starts empty. */
export const LibraryPicker = ({ visible, ...picker }: LibraryPickerProps) => (
  <KeyboardModal visible={visible} animationType="slide" onRequestClose={picker.onClose}>
    {visible && <Picker {...picker} />}
  </KeyboardModal>
);

/**
 * A file whose id is known to be there, so that rows can use it as list key and as member of the
 * selection without further checks.
 */
type PickableFile = LibraryFile & { readonly file_id: string };

/**
 * Folders are dropped, and so are files with a missing or empty id, which could be neither told
 * apart nor returned.
 */
const isPickable = (file: LibraryFile): file is PickableFile => file.type === 'file' && Boolean(file.file_id);

/**
 * The sheet's content and all its state. The state lasts as long as this component is mounted,
 * which is why the modal around it mounts it anew for each opening.
 */
function Picker({ exclude, onClose, onDone, onUpload }: Omit<LibraryPickerProps, 'visible'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const padding = useSheetPadding();
  const column = useColumn();
  // Files that are added while the picker is open don't vanish from the list.
  const [excluded] = useState(exclude);
  // A `Set` iterates in the order of insertion, and the ids passed to `onDone` get their order
  // from that. Each change has to produce a new set, since React skips the render if the same one
  // is set again.
  const [picked, setPicked] = useState<ReadonlySet<string>>(new Set());
  const [searchText, setSearchText] = useState('');
  const library = useQuery({
    queryKey: ['kb-all-files'],
    queryFn: api.kbAllFiles,
    // Not cached, so that files deleted since the last opening aren't offered.
    gcTime: 0,
  });
  // Undefined until the first load succeeds. The filters treat that as an empty list, while the
  // spinner further down needs the difference between "not loaded" and "nothing found".
  const { data } = library;

  // Memoized so that ticking a file doesn't filter the whole library again and `matches` keeps its
  // identity.
  const files = useMemo(
    () => (data ?? []).filter(isPickable).filter(({ file_id }) => !excluded.has(file_id)),
    [data, excluded],
  );
  // Query and names are folded in the same way before they are compared, so " FÍRST" finds
  // "first.txt". An empty query is contained in every name and leaves the list whole.
  const matches = useMemo(() => {
    const query = foldText(searchText);
    return files.filter(({ name }) => foldText(name).includes(query));
  }, [files, searchText]);
  // Works on the latest set through the updater and therefore needs no dependencies. The function
  // stays the same across renders, which lets the memoized rows skip those that don't concern
  // them.
  const toggle = useCallback((id: string) => setPicked((now) => toggled(now, id)), []);
  // A rejected `onDone` ends up in `error`, shown below the header.
  const { busy, error, attempt } = useAttempt((failure) => userErrorMessage(failure, t('common.saveFailed')));
  // Taken from `files` rather than `matches`, otherwise picked files that the search hides would
  // be missing from the result.
  const pickedFiles = files.filter(({ file_id }) => picked.has(file_id));

  // The button reads "Add 2" with two files and plain "Add" with none, as zero becomes an empty
  // string and the space is trimmed. `extraData` tells the list that its rows depend on the
  // selection too. While the list is empty it shows the load failure, a delayed spinner before the
  // first data, or nothing if no file matches. Handled taps let a row be ticked while the keyboard
  // is open. The bottom padding of 96 plus the inset lets the last rows scroll clear of the search
  // field floating there.
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }, padding]}>
      <SheetHeader
        title={t('projects.fromLibrary')}
        left={{ label: t('common.cancel'), onPress: onClose }}
        right={{
          label: [t('projects.add'), picked.size || ''].join(' ').trim(),
          strong: true,
          disabled: picked.size === 0,
          busy,
          // `picked` is spread into an array at the moment of the press. The promise can be
          // dropped, because `attempt` reports progress and failure through `busy` and `error`.
          onPress: () => void attempt(() => onDone([...picked], pickedFiles)),
        }}
      />
      <HeaderError text={error} />
      <View style={[styles.fill, column]}>
        {onUpload && (
          <Touchable onPress={onUpload} style={[styles.upload, { borderBottomColor: colors.border }]}>
            <Ionicons name="share-outline" size={20} color={colors.text} />
            <Text style={[styles.name, { color: colors.text }]}>{t('projects.uploadFiles')}</Text>
          </Touchable>
        )}
        <FlatList
          data={matches}
          extraData={picked}
          keyExtractor={({ file_id }) => file_id}
          renderItem={({ item }) => (
            <PickerRow file={item} picked={picked.has(item.file_id)} onToggle={toggle} />
          )}
          ListHeaderComponent={
            matches.length > 0 ? (
              <Text
                accessibilityRole="header"
                aria-level={2}
                style={[styles.heading, { color: colors.textDim }]}
              >
                {t('projects.recent')}
              </Text>
            ) : null
          }
          ListEmptyComponent={
            hasLoadFailed(library) ? (
              <QueryFeedback query={library} />
            ) : (
              <View style={styles.waiting}>{!data && <LateSpinner after={200} />}</View>
            )
          }
          initialNumToRender={16}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode={dismissOnDrag}
          contentContainerStyle={[styles.list, { paddingBottom: 96 + bottom }]}
        />
        <View style={[styles.dock, { bottom: bottom + 12 }]}>
          <SearchField
            floating
            value={searchText}
            onChangeText={setSearchText}
            placeholder={t('projects.searchLibrary')}
          />
        </View>
      </View>
    </View>
  );
}

/**
 * `onToggle` takes the id so that one function serves all rows. A closure made for each row would
 * differ on every render and defeat `memo`.
 */
type PickerRowProps = { file: PickableFile; picked: boolean; onToggle: (id: string) => void };

/**
 * Renders again only if its file, its tick or the language or theme changes, so a tick in a long
 * library redraws one row instead of all those mounted.
 */
const PickerRow = memo(function PickerRow({ file, picked, onToggle }: PickerRowProps) {
  const { i18n } = useTranslation();
  const { colors } = useTheme();
  // An empty label means there is no date to show, and its line is then left out.
  const modified = modifiedLabel(file.modified, i18n.language);
  const badge = fileBadge(file.name, colors.text);
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityState={{ checked: picked }}
      onPress={() => onToggle(file.file_id)}
      style={styles.row}
    >
      <SelectTick checked={picked} />
      <View aria-hidden style={[styles.badge, { backgroundColor: colors.surfaceAlt }]}>
        <Text style={[styles.badgeLabel, { color: badge.color }]}>{badge.label}</Text>
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {shownFileName(file.name) || '—'}
        </Text>
        {modified !== '' && (
          <Text numberOfLines={1} style={[styles.changed, { color: colors.textDim }]}>
            {modified}
          </Text>
        )}
      </View>
    </Touchable>
  );
});

/**
 * `waiting` is as high as a row. `dock` is positioned within the column and lies over the list.
 * `texts` needs `minWidth: 0` so that long names are cut instead of widening the row.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  upload: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 20,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  list: { paddingHorizontal: 20 },
  heading: { paddingTop: 12, paddingBottom: 4, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  waiting: { minHeight: 60, alignItems: 'center', justifyContent: 'center' },
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  badge: { width: 36, height: 36, borderRadius: 9, alignItems: 'center', justifyContent: 'center' },
  badgeLabel: { fontSize: 11, fontWeight: '700', letterSpacing: 0.2 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22 },
  changed: { fontSize: 13, lineHeight: 18 },
  dock: { position: 'absolute', left: 16, right: 16 },
});
