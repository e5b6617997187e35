import { memo } from 'react';
import { type GestureResponderEvent, StyleSheet } from 'react-native';
import type { ProjectFile } from '@/api/endpoints/work/projects';
import { fileCardKind, fileExtOf } from '@/files/cards/fileCardNames';
import { shownFileName } from '@/files/shownFileName';
import { relTime } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/translation';
import { timestampMillis } from '@/lib/timestamps';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import { FileArt } from '@/work/library/FileArt';
import { FileListRow, ROW_ART_SIZE } from '@/work/library/FileListRow';
import { sourceChatTitle } from '@/work/library/sourceChats';

export type ProjectFileActions = {
  press(file: ProjectFile): void;
  showMenu(file: ProjectFile, event: GestureResponderEvent): void;
};

type ProjectFileRowProps = {
  file: ProjectFile;
  selecting: boolean;
  checked: boolean;
  actions: ProjectFileActions;
};

export const ProjectFileRow = memo(function ProjectFileRow({
  file,
  selecting,
  checked,
  actions,
}: ProjectFileRowProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const { id, mime_type, modified, size, source_conversation_id, source_title } = file;
  const name = shownFileName(file.name);
  const time = relTime(timestampMillis(modified || file.added_at) || 0, i18n.language);
  const kind = t(`fileCard.kind_${fileCardKind(fileExtOf(name))}`);
  return (
    <FileListRow
      art={
        <FileArt
          fileId={id}
          name={name}
          mime={mime_type}
          modified={modified}
          size={size}
          width={ROW_ART_SIZE}
          height={ROW_ART_SIZE}
        />
      }
      title={name}
      subtitle={[kind, time].filter(Boolean).join(' · ')}
      source={
        source_conversation_id
          ? t('projects.fileFrom').replace('{title}', () => sourceChatTitle(source_title, t))
          : undefined
      }
      selMode={selecting}
      checked={checked}
      onPress={() => actions.press(file)}
      onLongPress={(event) => (selecting ? actions.press(file) : actions.showMenu(file, event))}
      onMore={(event) => actions.showMenu(file, event)}
      moreLabel={t('common.more')}
      style={[styles.card, pageCard(colors)]}
    />
  );
});

const styles = StyleSheet.create({ card: { borderRadius: radius.lg, overflow: 'hidden' } });
