import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Skill, SkillList } from '@/api/endpoints/work/skills';
import { type CacheEdit, optimistic } from '@/cache/optimistic';

/** What adding changes of a record that is cached under an exact key. */
const edit = <T>(key: CacheEdit['key'], update: (record: T) => T): CacheEdit => ({
  key,
  exact: true,
  // Each key holds one kind of record.
  update: (data) => (data ? update(data as T) : data),
});

/**
 * Adds a skill to all chats of the account, or removes it: shown at once, taken back when the server refuses. A part
 * of a repository comes and goes with the whole of it.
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

  const inList = (list: SkillList): SkillList => {
    const skills = list.skills ?? [];
    if (skills.some(({ id }) => id === listedId))
      return { ...list, skills: skills.map((one) => (one.id === listedId ? { ...one, ...patch } : one)) };
    return added && !whole ? { ...list, skills: [...skills, { ...skill, ...patch }] } : list;
  };

  await optimistic(
    client,
    [
      ...records.map((key) => edit<Skill>(key, (record) => ({ ...record, ...patch }))),
      edit<SkillList>(['skills', ownerId], inList),
    ],
    async () => {
      const answer = await api.installSkill(skill.id, added, { ownerId });
      if (!answer.ok || answer.installed !== added) throw new Error('The skill was not changed');
    },
    [...records, ['skills', ownerId], ['skills-search', ownerId], ['skills-category', ownerId]],
  );
}
