import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Skill } from '@/api/endpoints/work/skills';
import { optimistic } from '@/cache/optimistic';
import { ownListEdit, publicListEdits, recordEdit, skillListKeys } from './listEdits';

/**
 * The change shows at once and is undone if the server refuses. Skills of a repository are added and removed
 * together.
 */
export async function setSkillAdded(
  client: QueryClient,
  ownerId: string,
  skill: Skill,
  added: boolean,
): Promise<void> {
  const patch = { installed: added, favorited: added };
  const repositoryId = skill.repo_entry?.id;
  const listedId = repositoryId ?? skill.id;
  const recordKeys = [skill.id, ...(repositoryId ? [repositoryId] : [])].map(
    (id) => ['skill', ownerId, id] as const,
  );

  const isListed = (skills: readonly Skill[]) => skills.some(({ id }) => id === listedId);
  const patched = (skills: readonly Skill[]) =>
    isListed(skills) ? skills.map((one) => (one.id === listedId ? { ...one, ...patch } : one)) : skills;
  const patchedOrNew = (skills: readonly Skill[]) => {
    // A repository is listed as a whole, not by its single skills.
    if (isListed(skills) || !added || repositoryId) return patched(skills);
    // Lists never contain instructions, so that an editor waits for the full record.
    const { instructions: _, ...listed } = skill;
    return [...skills, { ...listed, ...patch }];
  };

  await optimistic(
    client,
    [
      ...recordKeys.map((key) => recordEdit<Skill>(key, (record) => ({ ...record, ...patch }))),
      ownListEdit(ownerId, patchedOrNew),
      ...publicListEdits(ownerId, patched),
    ],
    async () => {
      const answer = await api.installSkill(skill.id, added, { ownerId });
      if (!answer.ok || answer.installed !== added) throw new Error('The skill was not changed');
    },
    [...recordKeys, ...skillListKeys(ownerId)],
  );
}
