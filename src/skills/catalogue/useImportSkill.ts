import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { session } from '@/api/session/session';
import { keepText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { openSkillPage } from '@/skills/openPages';
import { skillListQuery } from '@/skills/skillQueries';
import { useToast } from '@/ui/notices/useToast';
import { importSkill } from './importSkill';

/**
 * The server may finish an import after this device has stopped waiting, so the list is reloaded after this
 * time.
 */
const REFETCH_AFTER_FAILURE_MS = 20_000;

/** Key under which the link is stored until its skills are imported. */
export const SKILL_LINK_DRAFT = 'skill-link';

export function useImportSkill(ownerId: string) {
  const client = useQueryClient();
  const toast = useToast();
  const { t } = useTranslation();
  const [visible, setVisible] = useState(false);
  const [busy, setBusy] = useState(false);
  const [failed, setFailed] = useState(false);
  /** After the user has closed the prompt, a late answer opens no page. */
  const timesClosed = useRef(0);
  useEffect(
    () => () => {
      timesClosed.current += 1;
    },
    [],
  );

  const refetchSkills = () => {
    const { queryKey } = skillListQuery(ownerId);
    client.invalidateQueries({ queryKey, exact: true }).catch(() => {});
  };

  const close = () => {
    timesClosed.current += 1;
    setVisible(false);
    setFailed(false);
  };

  async function importUrl(url: string) {
    if (busy) return;
    const closedBefore = timesClosed.current;
    const isWanted = () => timesClosed.current === closedBefore && session.getUserId() === ownerId;
    setBusy(true);
    setFailed(false);
    try {
      const { id, count } = await importSkill(client, url, ownerId, isWanted);
      refetchSkills();
      if (session.getUserId() === ownerId) keepText(SKILL_LINK_DRAFT, null);
      if (!isWanted()) return;
      close();
      if (count > 1) toast.success(t('skills.importedCount', { count }));
      openSkillPage(id);
    } catch {
      refetchSkills();
      setTimeout(refetchSkills, REFETCH_AFTER_FAILURE_MS);
      if (isWanted()) setFailed(true);
    } finally {
      setBusy(false);
    }
  }

  return { visible, busy, failed, open: () => setVisible(true), close, importUrl };
}
