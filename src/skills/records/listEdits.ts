import type { InfiniteData } from '@tanstack/react-query';
import type { Skill, SkillList } from '@/api/endpoints/work/skills';
import type { CacheEdit } from '@/cache/optimistic';

type ChangeSkills = (skills: readonly Skill[]) => readonly Skill[];

/** With `exact` false, edits the records under all keys that begin with `key`. */
export const recordEdit = <T>(key: CacheEdit['key'], update: (record: T) => T, exact = true): CacheEdit => ({
  key,
  exact,
  // The key determines the type of its record.
  update: (data) => (data ? update(data as T) : data),
});

const editSkills =
  (change: ChangeSkills) =>
  (list: SkillList): SkillList => ({ ...list, skills: change(list.skills ?? []) });

/** Edits the list that holds the featured skills, those that the user has added, and the user's own. */
export const ownListEdit = (ownerId: string, change: ChangeSkills): CacheEdit =>
  recordEdit(['skills', ownerId], editSkills(change));

/** Edits the results of searches and the lists of categories. */
export const publicListEdits = (ownerId: string, change: ChangeSkills): CacheEdit[] => [
  recordEdit(['skills-search', ownerId], editSkills(change), false),
  recordEdit<InfiniteData<SkillList>>(
    ['skills-category', ownerId],
    (data) => ({ ...data, pages: data.pages.map(editSkills(change)) }),
    false,
  ),
];

export const skillListKeys = (ownerId: string) =>
  [
    ['skills', ownerId],
    ['skills-search', ownerId],
    ['skills-category', ownerId],
  ] as const;
