/*
 * Deletes a user's own skill and records a saved one. Deletion hands edits for all three kinds of
 * list to `optimistic`, while saving merges the detail record and marks the lists stale.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Skill } from '@/api/endpoints/work/skills';
import { ignoreGone } from '@/api/request/lostAnswers';
import { optimistic } from '@/cache/optimistic';
import { ownListEdit, publicListEdits, skillListKeys } from './listEdits';

export async function deleteOwnSkill(client: QueryClient, ownerId: string, skillId: string): Promise<void> {
  const withoutSkill = (skills: readonly Skill[]) => skills.filter(({ id }) => id !== skillId);
  await optimistic(
    client,
    [ownListEdit(ownerId, withoutSkill), ...publicListEdits(ownerId, withoutSkill)],
    async () => {
      // A skill that is already gone counts as deleted; `ok: false` must throw, so that the lists
      // are restored.
      const answer = await api.deleteSkill(skillId, { ownerId }).catch(ignoreGone);
      if (answer && !answer.ok) throw new Error('The skill was not deleted');
    },
    skillListKeys(ownerId),
  );
  // 'none' marks the record stale without asking the server again for a deleted skill.
  client
    .invalidateQueries({ queryKey: ['skill', ownerId, skillId], exact: true, refetchType: 'none' })
    .catch(() => {});
}

export function cacheSavedSkill(client: QueryClient, ownerId: string, saved: Skill): void {
  // Fields that `saved` lacks keep their known values.
  client.setQueryData(['skill', ownerId, saved.id], (known: Skill | undefined) => ({ ...known, ...saved }));
  for (const queryKey of [
    ['skill', ownerId, saved.id] as const,
    ['skill-files', ownerId, saved.id] as const,
    ...skillListKeys(ownerId),
  ])
    client.invalidateQueries({ queryKey }).catch(() => {});
}
