import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { Skill } from '@/api/endpoints/work/skills';
import { session } from '@/api/session/session';
import { skillName } from '@/i18n/catalogNames';
import { useTranslation } from '@/i18n/translation';
import { selectionAsync } from '@/platform/screen/haptics';
import { setSkillAdded } from '@/skills/records/addSkill';
import { useToast } from '@/ui/toast/ToastProvider';

type Failed = { skill: Skill; added: boolean };

type AddSkillInput = {
  ownerId: string;
  visible: boolean;
  showsToast?: boolean;
};

/**
 * While a skill is being added or removed, further taps on that skill are ignored. Errors show on the page,
 * or as a toast if the page was closed.
 */
export function useAddSkill({ ownerId, visible, showsToast = false }: AddSkillInput) {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const [failed, setFailed] = useState<Failed | null>(null);
  const running = useRef(new Set<string>());
  const isShown = useRef(visible);
  useLayoutEffect(() => {
    isShown.current = visible;
    return () => {
      isShown.current = false;
    };
  }, [visible]);

  const refusal = ({ skill }: Failed) => `${skillName(skill, i18n.language)} · ${t('skills.saveFailed')}`;

  async function change(skill: Skill, added: boolean) {
    if (!ownerId || running.current.has(skill.id)) return;
    running.current.add(skill.id);
    setFailed((last) => (last?.skill.id === skill.id ? null : last));
    void selectionAsync();
    try {
      await setSkillAdded(client, ownerId, skill, added);
      if (showsToast && session.getUserId() === ownerId)
        toast.success(t(added ? 'skills.addedToast' : 'skills.removedToast'));
    } catch {
      if (session.getUserId() !== ownerId) return;
      if (isShown.current) setFailed({ skill, added });
      else toast.error(refusal({ skill, added }));
    } finally {
      running.current.delete(skill.id);
    }
  }

  // `setAdded` never changes, so that long lists don't render again.
  const newest = useRef(change);
  useLayoutEffect(() => {
    newest.current = change;
  });
  return {
    setAdded: useCallback((skill: Skill, added: boolean) => void newest.current(skill, added), []),
    failure: failed && refusal(failed),
    retry: () => failed && void change(failed.skill, failed.added),
  };
}
