import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Skill } from '@/api/endpoints/work/skills';
import { optimistic } from '@/cache/optimistic';
import { libraryEdits, ownListEdit, recordEdit, skillLists } from './listEdits';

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
  const whole = skill.repo_entry?.id;
  const listedId = whole ?? skill.id;
  const records = [skill.id, ...(whole ? [whole] : [])].map((id) => ['skill', ownerId, id] as const);

  const patched = (skills: readonly Skill[]) =>
    skills.some(({ id }) => id === listedId)
      ? skills.map((one) => (one.id === listedId ? { ...one, ...patch } : one))
      : skills;
  const patchedOrNew = (skills: readonly Skill[]) => {
    const changed = patched(skills);
    // Lists never contain instructions, so that an editor waits for the full record.
    const { instructions: _, ...listed } = skill;
    return changed === skills && added && !whole ? [...skills, { ...listed, ...patch }] : changed;
  };

  await optimistic(
    client,
    [
      ...records.map((key) => recordEdit<Skill>(key, (record) => ({ ...record, ...patch }))),
      ownListEdit(ownerId, patchedOrNew),
      ...libraryEdits(ownerId, patched),
    ],
    async () => {
      const answer = await api.installSkill(skill.id, added, { ownerId });
      if (!answer.ok || answer.installed !== added) throw new Error('The skill was not changed');
    },
    [...records, ...skillLists(ownerId)],
  );
}
