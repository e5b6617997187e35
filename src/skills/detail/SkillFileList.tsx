import { StyleSheet, View } from 'react-native';
import type { Skill } from '@/api/endpoints/work/skills';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { openSystemLink } from '@/platform/system/systemLinks';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { PickerState } from '@/skills/PickerState';
import { LinkButton } from '@/ui/controls/LinkButton';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { fileNotes, fileSize, folderAddress } from './skillTexts';
import type { SkillFilesView } from './useSkillFiles';

export function SkillFileList({ skill, files }: { skill: Skill; files: SkillFilesView }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { list, open } = files;
  const { data } = list;
  if (!data?.files?.length) {
    return (
      <PickerState
        loading={list.isFetching}
        error={hasLoadFailed(list)}
        onRetry={() => void list.refetch()}
        empty="common.none"
      />
    );
  }
  const { source_url: source } = skill;
  const line = { borderTopColor: colors.border };
  const more = data.more ?? [];
  return (
    <View style={styles.panel}>
      {fileNotes(skill, data, t).map((note) => (
        <Text key={note} style={[styles.note, { color: colors.textDim }]}>
          {note}
        </Text>
      ))}
      <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}>
        {data.files.map((file, index) => (
          <Touchable
            key={file.path}
            accessibilityState={{ disabled: !file.text }}
            disabled={!file.text}
            onPress={() => open(file)}
            style={({ pressed }) => [
              styles.row,
              index > 0 && [styles.separator, line],
              (pressed || !file.text) && styles.dim,
            ]}
          >
            <Text numberOfLines={1} ellipsizeMode="middle" style={[styles.path, { color: colors.text }]}>
              {file.path}
            </Text>
            <Text style={[styles.size, { color: colors.textDim }]}>{fileSize(file.size ?? 0)}</Text>
          </Touchable>
        ))}
        {more.map(({ path, count }) => (
          <View key={path} style={[styles.row, styles.separator, line, styles.dim]}>
            <Text numberOfLines={1} style={[styles.path, { color: colors.text }]}>
              {path}
            </Text>
            <Text style={[styles.size, { color: colors.textDim }]}>
              {t('skills.filesMoreIn', { n: count ?? 0 })}
            </Text>
          </View>
        ))}
      </View>
      {more.length > 0 && !!source && (
        <LinkButton
          role="link"
          label={t('skills.filesOnGithub')}
          onPress={() => void openSystemLink(folderAddress(source)).catch(() => {})}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: space.sm, paddingTop: space.xs, alignItems: 'flex-start' },
  note: { fontSize: 14, lineHeight: 20 },
  card: {
    alignSelf: 'stretch',
    borderRadius: radius.md,
    borderWidth: StyleSheet.hairlineWidth,
    overflow: 'hidden',
  },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 14 },
  separator: { borderTopWidth: StyleSheet.hairlineWidth },
  dim: { opacity: 0.6 },
  path: { flex: 1, fontFamily: CODE_FONT, fontSize: 13, lineHeight: 18 },
  size: { fontSize: 13, lineHeight: 18 },
});
