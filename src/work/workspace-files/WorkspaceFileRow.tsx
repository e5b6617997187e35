import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { cacheVersion } from '@/files/cacheVersion';
import { shownFileName } from '@/files/shownFileName';
import { calendarDay, clockOf } from '@/i18n/localClock';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { parseTs } from '@/lib/timestamps';
import { fmtShare } from '@/sharing/texts/shareTexts';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { MenuRow } from '@/ui/menu/MenuRow';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SelectTick } from '@/ui/selection/SelectionActions';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { fileBadge } from '@/work/library/fileBadge';
import type { LibraryFile } from '@/work/library/libraryFiles';
import { sourceChatTitle } from '@/work/library/sourceChats';
import { categoryOfFile } from './workspaceFileGroups';
import { WORKSPACE_FILES_COPY } from './workspaceFilesCopy';

type WorkspaceFileRowProps = {
  file: LibraryFile;
  /** Names the chat that the file comes from. */
  showsSource: boolean;
  selecting: boolean;
  picked: boolean;
  isLast: boolean;
  onPress: () => void;
  onMenu: (anchor: MenuAnchor) => void;
};

function modifiedText({ modified }: LibraryFile): string {
  const time = parseTs(modified);
  return time ? `${calendarDay(time)} ${clockOf(time)}` : '';
}

export function WorkspaceFileRow(props: WorkspaceFileRowProps) {
  const { file, showsSource, selecting, picked, isLast, onPress, onMenu } = props;
  const { t } = useTranslation();
  const copy = useCopy(WORKSPACE_FILES_COPY);
  const { colors } = useTheme();
  const source =
    showsSource &&
    file.source_conversation_id &&
    fmtShare(copy.from, { title: sourceChatTitle(file.source_title, t) });
  const checkboxRole = selecting
    ? ({ accessibilityRole: 'checkbox', accessibilityState: { checked: picked } } as const)
    : {};
  return (
    <MenuRow
      {...checkboxRole}
      onPress={onPress}
      onMenu={onMenu}
      style={[styles.row, !isLast && [styles.separator, { borderBottomColor: colors.border }]]}
    >
      {selecting && <SelectTick checked={picked} />}
      <View aria-hidden style={[styles.tile, { backgroundColor: colors.surfaceAlt }]}>
        <Badge file={file} />
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {shownFileName(file.name) || '—'}
        </Text>
        <Text numberOfLines={1} style={[styles.facts, { color: colors.textDim }]}>
          {[modifiedText(file), source].filter(Boolean).join(' · ')}
        </Text>
      </View>
    </MenuRow>
  );
}

function Badge({ file }: { file: LibraryFile }) {
  const { colors } = useTheme();
  const { file_id, name } = file;
  const { label, color } = fileBadge(name, colors.text);
  const hasPicture = file_id && categoryOfFile(file) === 'images' && !/\.svg$/i.test(name ?? '');
  return (
    <RetryingImage
      uri={hasPicture ? api.kbThumbUrl(file_id, cacheVersion(file)) : ''}
      containerStyle={styles.picture}
      fallback={!hasPicture && <Text style={[styles.badge, { color }]}>{label}</Text>}
    />
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    outlineOffset: -2,
  },
  separator: { borderBottomWidth: StyleSheet.hairlineWidth },
  tile: { width: 36, height: 36, borderRadius: 9, overflow: 'hidden' },
  picture: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  badge: { fontSize: 11, fontWeight: '700', letterSpacing: 0.2 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22 },
  facts: { fontSize: 13, lineHeight: 18 },
});
