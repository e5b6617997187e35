import type { InfiniteData } from '@tanstack/react-query';
import type { Skill, SkillList } from '@/api/endpoints/work/skills';
import type { CacheEdit } from '@/cache/optimistic';

type ChangeSkills = (skills: readonly Skill[]) => readonly Skill[];

/** What a change does to the records that are cached under a key, or under all that begin with it. */
export const recordEdit = <T>(key: CacheEdit['key'], update: (record: T) => T, exact = true): CacheEdit => ({
  key,
  exact,
  // Each kind of key holds one kind of record.
  update: (data) => (data ? update(data as T) : data),
});

const inList =
  (change: ChangeSkills) =>
  (list: SkillList): SkillList => ({ ...list, skills: change(list.skills ?? []) });

/** The user's own list. */
export const ownListEdit = (ownerId: string, change: ChangeSkills): CacheEdit =>
  recordEdit(['skills', ownerId], inList(change));

/** What was found, and the pages of the categories. */
export const libraryEdits = (ownerId: string, change: ChangeSkills): CacheEdit[] => [
  recordEdit(['skills-search', ownerId], inList(change), false),
  recordEdit<InfiniteData<SkillList>>(
    ['skills-category', ownerId],
    (data) => ({ ...data, pages: data.pages.map(inList(change)) }),
    false,
  ),
];

/** Every list that names skills: read again after a change. */
export const skillLists = (ownerId: string) =>
  [
    ['skills', ownerId],
    ['skills-search', ownerId],
    ['skills-category', ownerId],
  ] as const;
