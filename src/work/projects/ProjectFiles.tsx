import { useIsFocused } from 'expo-router';
import { type ReactElement, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Project, ProjectFile } from '@/api/endpoints/work/projects';
import { libraryFilePreview } from '@/files/libraryFilePreview';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { longPressAsync } from '@/platform/screen/haptics';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { IconButton } from '@/ui/header/IconButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { SELECT_ICON } from '@/ui/icons/menuIcons';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { CardList } from '@/ui/pages/CardList';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { SelectionActions } from '@/ui/selection/SelectionActions';
import { SelectionHeader } from '@/ui/selection/SelectionHeader';
import { useMultiSelect } from '@/ui/selection/useMultiSelect';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { PictureText } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { LibraryPicker } from '@/work/library/LibraryPicker';
import { type ProjectFileActions, ProjectFileRow } from './ProjectFileRow';
import type { ProjectFilesState } from './useProjectFiles';

type ProjectFilesProps = {
  project: Project;
  notice: ReactElement;
  projectFiles: ProjectFilesState;
  onBack: () => void;
  onAddText: () => void;
};

type Menu =
  { type: 'adding' } | { type: 'library' } | { type: 'file'; file: ProjectFile; anchor: MenuAnchor | null };

export function ProjectFiles({ project, notice, projectFiles, onBack, onAddText }: ProjectFilesProps) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const viewer = useAttachmentViewer();
  const selection = useMultiSelect(useIsFocused());
  const { selecting, picked, toggle } = selection;
  const [menu, setMenu] = useState<Menu | null>(null);
  const files = project.files ?? [];
  const pickedFiles = files.filter(({ id }) => picked.has(id));
  const add = () => setMenu({ type: 'adding' });

  const rowActions = useMemo(
    (): ProjectFileActions => ({
      press(file) {
        if (selecting) return toggle(file.id);
        const { id: fileId, name, mime_type: mime, modified, size } = file;
        viewer.open(libraryFilePreview({ fileId, name: name ?? '', mime, modified, size }));
      },
      showMenu(file, event) {
        void longPressAsync();
        setMenu({ type: 'file', file, anchor: anchorFromEvent(event) });
      },
    }),
    [selecting, toggle, viewer],
  );
  return (
    <>
      <SelectionHeader selection={selection} keys={files.map(({ id }) => id)}>
        <ScreenHeader
          title={t('projects.sources')}
          divider={false}
          onBack={onBack}
          right={
            <>
              {projectFiles.uploading && <Spinner />}
              <IconButton name="add" label={t('projects.add')} onPress={add} />
            </>
          }
        />
      </SelectionHeader>
      {notice}
      <CardList
        rows={files}
        keyOf={({ id }) => id}
        selecting={selecting}
        empty={<NoFiles onAdd={add} />}
        renderRow={(file) => (
          <ProjectFileRow
            file={file}
            selecting={selecting}
            checked={picked.has(file.id)}
            actions={rowActions}
          />
        )}
      />
      {selecting && (
        <SelectionActions
          bottom={bottom + 12}
          disabled={pickedFiles.length === 0}
          actions={[
            {
              label: t('projects.remove'),
              icon: 'remove-circle-outline',
              destructive: true,
              onPress: () => {
                selection.exit();
                void projectFiles.remove(pickedFiles);
              },
            },
          ]}
        />
      )}
      <SheetMenu
        visible={menu?.type === 'adding'}
        onClose={() => setMenu(null)}
        items={[
          {
            label: t('projects.upload'),
            icon: 'cloud-upload-outline',
            onPress: () => void projectFiles.upload(),
          },
          {
            label: t('projects.fromLibrary'),
            icon: 'library-outline',
            onPress: () => afterSheetClose(() => setMenu({ type: 'library' })),
          },
          {
            label: t('projects.addText'),
            icon: 'text-outline',
            onPress: () => afterSheetClose(onAddText),
          },
        ]}
      />
      <LibraryPicker
        visible={menu?.type === 'library'}
        exclude={new Set(files.map(({ id }) => id))}
        onClose={() => setMenu(null)}
        onDone={async (ids) => {
          await projectFiles.addFromLibrary(ids);
          setMenu((now) => (now?.type === 'library' ? null : now));
        }}
      />
      {menu?.type === 'file' && (
        <SheetMenu
          visible
          anchor={menu.anchor}
          align="end"
          onClose={() => setMenu(null)}
          items={[
            { label: t('select.start'), icon: SELECT_ICON, onPress: () => selection.start(menu.file.id) },
            {
              label: t('projects.remove'),
              icon: 'remove-circle-outline',
              destructive: true,
              onPress: () => void projectFiles.remove([menu.file]),
            },
          ]}
        />
      )}
    </>
  );
}

const PAPERS = [
  ['PDF', '-8deg'],
  ['DOC', '0deg'],
  ['XLS', '8deg'],
] as const;

function NoFiles({ onAdd }: { onAdd: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const tile = { backgroundColor: pageSurfaces(colors).card, borderColor: colors.borderHi };
  return (
    <View style={styles.none}>
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.tiles}>
        {PAPERS.map(([label, rotate], index) => (
          <View
            key={label}
            style={[styles.tile, tile, index > 0 && styles.overlapping, { transform: [{ rotate }] }]}
          >
            <PictureText style={[styles.tileLabel, { color: colors.textDim }]}>{label}</PictureText>
          </View>
        ))}
      </View>
      <EmptyNote title={t('projects.noSources')} text={t('projects.noSourcesBody')}>
        <PillButton label={t('projects.add')} onPress={onAdd} />
      </EmptyNote>
    </View>
  );
}

const styles = StyleSheet.create({
  none: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  tiles: { flexDirection: 'row' },
  tile: {
    width: 54,
    height: 54,
    borderRadius: 10,
    borderWidth: StyleSheet.hairlineWidth,
    alignItems: 'center',
    justifyContent: 'center',
  },
  overlapping: { marginLeft: -8 },
  tileLabel: { fontSize: 12, lineHeight: 16, fontWeight: '700' },
});
