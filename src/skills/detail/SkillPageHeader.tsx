import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { Skill } from '@/api/endpoints/work/skills';
import { skillName } from '@/i18n/catalogNames';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { DetailHeader } from '@/skills/DetailHeader';
import { FailureBar } from '@/skills/FailureBar';
import { cacheSavedSkill, deleteOwnSkill } from '@/skills/records/ownSkills';
import { useAttempt } from '@/ui/controls/useAttempt';
import { IconButton } from '@/ui/header/IconButton';
import { useColumn } from '@/ui/layout/contentColumn';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { SkillEditor } from './SkillEditor';

type SkillPageHeaderProps = {
  ownerId: string;
  skill?: Skill;
  /** The skill no longer exists. */
  isGone: boolean;
  hasScrolled: boolean;
};

export function SkillPageHeader({ ownerId, skill, isGone, hasScrolled }: SkillPageHeaderProps) {
  const { t, i18n } = useTranslation();
  const column = useColumn();
  const client = useQueryClient();
  const [openSheet, setOpenSheet] = useState<'editor' | 'deletion' | null>(null);
  const { busy, error, attempt } = useAttempt(() => t('skills.deleteFailed'));
  const close = () => setOpenSheet(null);
  const leave = useGoBackOr(() => openAppSection('/(tabs)/skills'));

  const remove = async (skillId: string) => {
    if (await attempt(() => deleteOwnSkill(client, ownerId, skillId))) leave();
  };

  const name = skill && skillName(skill, i18n.language);
  // An open editor stays open if another device deletes the skill.
  const isOwn = skill?.mine && (!isGone || openSheet === 'editor');
  if (!isOwn) return <DetailHeader title={t('skills.title')} name={name} hasScrolled={hasScrolled} />;
  return (
    <>
      <DetailHeader
        title={t('skills.title')}
        name={name}
        hasScrolled={hasScrolled}
        right={
          <>
            <IconButton
              name="create-outline"
              label={t('skills.edit')}
              // Records from lists lack the instructions; saving such a record would delete them.
              disabled={busy || typeof skill.instructions !== 'string'}
              onPress={() => setOpenSheet('editor')}
            />
            <IconButton
              name="trash-outline"
              label={t('skills.deleteSkill')}
              disabled={busy}
              onPress={() => setOpenSheet('deletion')}
            />
          </>
        }
      />
      <FailureBar text={error} onRetry={() => void remove(skill.id)} style={[styles.failure, column]} />
      <SkillEditor
        visible={openSheet === 'editor'}
        skill={skill}
        onClose={() => {
          close();
          client.invalidateQueries({ queryKey: ['skill', ownerId, skill.id], exact: true }).catch(() => {});
        }}
        onSaved={(saved) => {
          close();
          cacheSavedSkill(client, ownerId, saved);
        }}
      />
      <ConfirmSheet
        visible={openSheet === 'deletion'}
        title={t('skills.deleteConfirm')}
        message={name}
        messageLines={2}
        confirmLabel={t('skills.deleteSkill')}
        onConfirm={() => void remove(skill.id)}
        onClose={close}
      />
    </>
  );
}

const styles = StyleSheet.create({ failure: { paddingHorizontal: 20, paddingBottom: 8 } });
