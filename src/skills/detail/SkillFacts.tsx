import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Skill } from '@/api/endpoints/work/skills';
import { skillName } from '@/i18n/catalogNames';
import { copyLang } from '@/i18n/languages';
import { groupedCount } from '@/i18n/numbers';
import { useTranslation } from '@/i18n/translation';
import { openPlatformUrl } from '@/render/links/openPlatformUrl';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SkillFileList } from './SkillFileList';
import { SkillText } from './SkillText';
import { fileCount, hasInstructions, sourceName, updatedLabel } from './skillTexts';
import { INSTRUCTIONS_FILE, type SkillFilesView } from './useSkillFiles';

const MAX_COLLAPSED_PARTS = 12;

type SkillFactsProps = { skill: Skill; onOpenSkill: (skillId: string) => void };

export function RepositorySkills({ skill, onOpenSkill }: SkillFactsProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const [showsAll, setShowsAll] = useState(false);
  const parts = skill.parts ?? [];
  if (!parts.length) return null;
  return (
    <Section title={t('skills.repoSkills', { n: parts.length })}>
      {parts.slice(0, showsAll ? undefined : MAX_COLLAPSED_PARTS).map((part, index) => (
        <FactRow
          key={part.id}
          first={index === 0}
          label={skillName(part, i18n.language)}
          detail={(copyLang(i18n.language) === 'en' ? part.description_en : part.description_zh) ?? ''}
          icon="chevron-forward"
          onPress={() => onOpenSkill(part.id)}
        />
      ))}
      {!showsAll && parts.length > MAX_COLLAPSED_PARTS && (
        <Touchable onPress={() => setShowsAll(true)} style={styles.more}>
          <Text style={[styles.value, { color: colors.selected }]}>
            {t('skills.repoSkillsAll', { n: parts.length })}
          </Text>
        </Touchable>
      )}
    </Section>
  );
}

type SkillFactsListProps = SkillFactsProps & { files: SkillFilesView };

export function SkillFacts({ skill, files, onOpenSkill }: SkillFactsListProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const [showsInstructions, setShowsInstructions] = useState(false);
  const [showsFiles, setShowsFiles] = useState(false);
  const { repo_entry: repository, source_url: source } = skill;
  const updated = updatedLabel(skill, t, i18n.language);
  const count = files.list.data ? fileCount(files.list.data) : 0;
  return (
    <Section title={t('skills.details')}>
      {repository && (
        <FactRow
          first
          label={t('skills.infoRepo')}
          value={skillName(repository, i18n.language)}
          icon="chevron-forward"
          onPress={() => onOpenSkill(repository.id)}
        />
      )}
      {!!source && (
        <FactRow
          first={!repository}
          label={t('skills.infoSource')}
          value={sourceName(skill)}
          icon="open-outline"
          onPress={() => void openPlatformUrl(source)}
        />
      )}
      {/* Only skills with a source are updated, so this row never comes first. */}
      {updated !== '' && <FactRow label={t('skills.infoUpdated')} value={updated} />}
      {hasInstructions(skill) && (
        <FactRow
          first={!repository && !source}
          label={t('skills.instructions')}
          icon={showsInstructions ? 'chevron-up' : 'chevron-down'}
          expanded={showsInstructions}
          onPress={() => setShowsInstructions((open) => !open)}
        />
      )}
      {showsInstructions && hasInstructions(skill) && (
        <View style={[styles.instructions, { backgroundColor: colors.surface }]}>
          {skill.instructions ? (
            <SkillText text={skill.instructions} onLinkPress={files.linkHandlerFor(INSTRUCTIONS_FILE)} />
          ) : (
            <Text style={[styles.value, { color: colors.textDim }]}>{t('common.none')}</Text>
          )}
        </View>
      )}
      <FactRow
        label={t('skills.files')}
        value={count ? groupedCount(count) : ''}
        icon={showsFiles ? 'chevron-up' : 'chevron-down'}
        expanded={showsFiles}
        onPress={() => setShowsFiles((open) => !open)}
      />
      {showsFiles && <SkillFileList skill={skill} files={files} />}
    </Section>
  );
}

export function Section({ title, children }: { title: string; children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View>
      <Text accessibilityRole="header" aria-level={2} style={[styles.title, { color: colors.text }]}>
        {title}
      </Text>
      {children}
    </View>
  );
}

type FactRowProps = {
  label: string;
  detail?: string;
  value?: string;
  icon?: IconName;
  expanded?: boolean;
  first?: boolean;
  onPress?: () => void;
};

function FactRow({ label, detail, value, icon, expanded, first = false, onPress }: FactRowProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityRole={onPress ? 'button' : 'text'}
      accessibilityState={{ expanded }}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        !first && [styles.separator, { borderTopColor: colors.border }],
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.label, { color: colors.text }]}>
          {label}
        </Text>
        {!!detail && (
          <Text numberOfLines={1} style={[styles.value, { color: colors.textDim }]}>
            {detail}
          </Text>
        )}
      </View>
      {!!value && (
        <Text numberOfLines={2} style={[styles.value, styles.atEnd, { color: colors.textDim }]}>
          {value}
        </Text>
      )}
      {icon && <Ionicons name={icon} size={16} color={colors.textDim} />}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  title: { paddingBottom: 4, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  separator: { borderTopWidth: StyleSheet.hairlineWidth },
  pressed: { opacity: 0.6 },
  texts: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
  label: { fontSize: 16, lineHeight: 22 },
  value: { fontSize: 14, lineHeight: 20 },
  atEnd: { flexShrink: 1, maxWidth: '60%', textAlign: 'right' },
  more: { minHeight: 44, justifyContent: 'center' },
  instructions: { marginVertical: space.xs, padding: space.lg, borderRadius: 12 },
});
