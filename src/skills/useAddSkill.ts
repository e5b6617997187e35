/*
 * Gives a page the means to add or remove skills, with haptic feedback, optional success toasts
 * and a retry. A change passes through `changeAdded`, which calls `setSkillAdded` and keeps the
 * last failure in state. Refs hold what running changes must read at their end rather than at
 * their start.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { Skill } from '@/api/endpoints/work/skills';
import { session } from '@/api/session/session';
import { skillName } from '@/i18n/catalogNames';
import { useTranslation } from '@/i18n/translation';
import { selectionAsync } from '@/platform/screen/haptics';
import { setSkillAdded } from '@/skills/records/addSkill';
import { useToast } from '@/ui/notices/useToast';

type FailedChange = { skill: Skill; added: boolean };

type AddSkillInput = {
  ownerId: string;
  isVisible: boolean;
  showsToast?: boolean;
};

/**
 * While a skill is being added or removed, further taps on that skill are ignored. Errors show on the page,
 * or as a toast if the page was closed.
 */
export function useAddSkill({ ownerId, isVisible, showsToast = false }: AddSkillInput) {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const [failedChange, setFailedChange] = useState<FailedChange | null>(null);
  // A ref instead of state, because a second tap can come before the next render.
  const running = useRef(new Set<string>());
  const isShown = useRef(isVisible);
  // The cleanup also runs on unmounting, so a change that fails later is reported by a toast.
  useLayoutEffect(() => {
    isShown.current = isVisible;
    return () => {
      isShown.current = false;
    };
  }, [isVisible]);

  const failureText = ({ skill }: FailedChange) =>
    `${skillName(skill, i18n.language)} · ${t('skills.saveFailed')}`;

  async function changeAdded(skill: Skill, added: boolean) {
    if (!ownerId || running.current.has(skill.id)) return;
    running.current.add(skill.id);
    // Only this skill's failure is cleared; that of another skill stays and can be retried.
    setFailedChange((last) => (last?.skill.id === skill.id ? null : last));
    void selectionAsync();
    try {
      await setSkillAdded(client, ownerId, skill, added);
      if (showsToast && session.getUserId() === ownerId)
        toast.success(t(added ? 'skills.addedToast' : 'skills.removedToast'));
    } catch {
      // After a change of account, the failure no longer concerns the user on screen.
      if (session.getUserId() !== ownerId) return;
      if (isShown.current) setFailedChange({ skill, added });
      else toast.error(failureText({ skill, added }));
    } finally {
      running.current.delete(skill.id);
    }
  }

  // `setAdded` never changes, so that long lists don't render again.
  const latestChange = useRef(changeAdded);
  // Runs after every render, so the stable `setAdded` calls the function with the current props.
  useLayoutEffect(() => {
    latestChange.current = changeAdded;
  });
  return {
    setAdded: useCallback((skill: Skill, added: boolean) => void latestChange.current(skill, added), []),
    failure: failedChange && failureText(failedChange),
    retry: () => failedChange && void changeAdded(failedChange.skill, failedChange.added),
  };
}
