import type { InfiniteData, QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Skill, SkillList } from '@/api/endpoints/work/skills';
import { type CacheEdit, optimistic } from '@/cache/optimistic';

/** What adding changes of the records that are cached under a key. */
const edit = <T>(key: CacheEdit['key'], update: (record: T) => T, exact = true): CacheEdit => ({
  key,
  exact,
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

  const inAnswer = (list: SkillList): SkillList =>
    list.skills?.some(({ id }) => id === listedId)
      ? { ...list, skills: list.skills.map((one) => (one.id === listedId ? { ...one, ...patch } : one)) }
      : list;
  const inPages = (data: InfiniteData<SkillList>) => ({ ...data, pages: data.pages.map(inAnswer) });
  const inOwnList = (list: SkillList): SkillList => {
    const changed = inAnswer(list);
    if (changed !== list || !added || whole) return changed;
    return { ...list, skills: [...(list.skills ?? []), { ...skill, ...patch }] };
  };

  await optimistic(
    client,
    [
      ...records.map((key) => edit<Skill>(key, (record) => ({ ...record, ...patch }))),
      edit(['skills', ownerId], inOwnList),
      edit(['skills-search', ownerId], inAnswer, false),
      edit(['skills-category', ownerId], inPages, false),
    ],
    async () => {
      const answer = await api.installSkill(skill.id, added, { ownerId });
      if (!answer.ok || answer.installed !== added) throw new Error('The skill was not changed');
    },
    [...records, ['skills', ownerId], ['skills-search', ownerId], ['skills-category', ownerId]],
  );
}
