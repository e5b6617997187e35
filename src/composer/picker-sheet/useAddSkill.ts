/*
 * Sends the request that adds a skill, and remembers which skills are on their way and which one
 * failed last. A new attempt clears the old failure of the same skill but leaves that of another.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useLayoutEffect, useRef, useState } from 'react';
import type { Skill } from '@/api/endpoints/work/skills';
import { session } from '@/api/session/session';
import { skillName } from '@/i18n/recordNames';
import { useTranslation } from '@/i18n/translation';
import { selectionAsync } from '@/platform/screen/haptics';
import { setSkillAdded } from '@/skills/records/addSkill';
import { useToast } from '@/ui/toast/ToastProvider';

/** Adds skills to the account. A refusal shows in the page, or as a notice once that has gone. */
export function useAddSkill({ ownerId, visible }: { ownerId: string; visible: boolean }) {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const [failed, setFailed] = useState<Skill | null>(null);
  // A ref rather than state, so a second tap is refused even before the next render.
  const running = useRef(new Set<string>());
  const isShown = useRef(visible);
  useLayoutEffect(() => {
    isShown.current = visible;
    return () => {
      isShown.current = false;
    };
  }, [visible]);

  const refusal = (skill: Skill) => `${skillName(skill, i18n.language)} · ${t('skills.saveFailed')}`;

  async function add(skill: Skill) {
    if (!ownerId || running.current.has(skill.id)) return;
    running.current.add(skill.id);
    setFailed((last) => (last?.id === skill.id ? null : last));
    void selectionAsync();
    try {
      await setSkillAdded(client, ownerId, skill, true);
    } catch {
      // The account may have changed while the request ran, and the new user should not see this
      // failure. `finally` still frees the id.
      if (session.getUserId() !== ownerId) return;
      if (isShown.current) setFailed(skill);
      else toast.error(refusal(skill));
    } finally {
      running.current.delete(skill.id);
    }
  }

  return { add, failed, failure: failed && refusal(failed) };
}
