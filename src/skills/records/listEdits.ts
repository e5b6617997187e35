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

const inList =
  (change: ChangeSkills) =>
  (list: SkillList): SkillList => ({ ...list, skills: change(list.skills ?? []) });

export const ownListEdit = (ownerId: string, change: ChangeSkills): CacheEdit =>
  recordEdit(['skills', ownerId], inList(change));

export const libraryEdits = (ownerId: string, change: ChangeSkills): CacheEdit[] => [
  recordEdit(['skills-search', ownerId], inList(change), false),
  recordEdit<InfiniteData<SkillList>>(
    ['skills-category', ownerId],
    (data) => ({ ...data, pages: data.pages.map(inList(change)) }),
    false,
  ),
];

export const skillLists = (ownerId: string) =>
  [
    ['skills', ownerId],
    ['skills-search', ownerId],
    ['skills-category', ownerId],
  ] as const;
