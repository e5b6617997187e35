/*
 * Lists, searches, edits and installs skills, and reads their files. Reads replace the caller's
 * timeout with the short one through `withShortTimeout`, while an import gets 30 seconds. Changes
 * to an existing skill go through `retryOnce`, because repeating them ends in the same state;
 * creating and importing are not wrapped in it. Lists and single answers use the same reader, so
 * both give the type `Skill`.
 */
import { path, segment, withFormQuery, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, patch, post, put, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import { flag, id, list, nameText, number, type Read, record, text } from '@/lib/readers';

const IMPORT_TIMEOUT_MS = 30_000;

const localizedNames = {
  name_zh: nameText,
  name_en: nameText,
  description_zh: text,
  description_en: text,
};
/**
 * Smaller than `skill`, which refers to other skills through it: this reader has no `parts` or
 * `repo_entry`, so the nesting ends after one level.
 */
const relatedSkill = record(
  { id },
  { ...localizedNames, slug: text, icon: text, category: text, installed: flag },
);

const skill = record(
  { id },
  {
    ...localizedNames,
    slug: text,
    icon: text,
    category: text,
    installed: flag,
    favorited: flag,
    mine: flag,
    curated: flag,
    builtin: flag,
    stars: number,
    repo: text,
    source_url: text,
    pushed_at: text,
    instructions: text,
    /** `repo_entry` is the repository that contains this skill; `parts` are the skills of a repository. */
    repo_entry: relatedSkill,
    parts: list(relatedSkill),
    skill_count: number,
    /** Those of the `parts` that match a search. */
    matched: list(relatedSkill),
    /** How many skills an import has added. */
    imported: number,
  },
);
export type Skill = Read<typeof skill>;

const skills = record(
  {},
  {
    skills: list(skill),
    categories: list(record({}, { key: text, count: number })),
    has_more: flag,
  },
);
export type SkillList = Read<typeof skills>;

const skillFiles = record(
  {},
  {
    files: list(record({ path: text }, { size: number, text: flag })),
    total: number,
    /** Folders that contain more files than the list shows. */
    more: list(record({}, { path: text, count: number })),
    /** Command-line tools that the skill uses. `ready`: already installed on the cloud computer. */
    tools: list(record({}, { name: text, version: text, ready: flag })),
  },
);
export type SkillFiles = Read<typeof skillFiles>;
const skillFile = record({}, { content: text, text: flag });

export type SkillEdit = { name: string; description: string; instructions: string };
type SkillFilter = { category?: string; limit?: number; offset?: number };

const deletion = record({}, { ok: flag });
const installation = record({}, { ok: flag, installed: flag });

/**
 * `timeoutMs` comes after the spread, so it overrides a timeout in `opts`; the other options stay.
 */
const withShortTimeout = (opts?: CallOptions) => ({ ...opts, timeoutMs: SHORT_TIMEOUT_MS });

export const skillCalls = {
  // `||` turns an empty category and a limit or offset of 0 into undefined. The first page can
  // thus be asked for with offset 0, and a limit of 0 means that no limit is given, not an empty
  // list.
  listSkills: ({ category, limit, offset }: SkillFilter = {}, opts?: CallOptions) =>
    get(
      withFormQuery('/skills', {
        category: category || undefined,
        limit: limit || undefined,
        offset: offset || undefined,
      }),
      skills,
      withShortTimeout(opts),
    ),
  searchSkills: (query: string, opts?: CallOptions) =>
    get(withQuery('/skills/search', { q: query }), skills, withShortTimeout(opts)),
  getSkill: (skillId: string, opts?: CallOptions) =>
    get(path`/skills/${skillId}`, skill, withShortTimeout(opts)),
  createSkill: (body: SkillEdit, opts?: CallOptions) => post('/skills', body, skill, opts),
  updateSkill: (skillId: string, body: SkillEdit, opts?: CallOptions) =>
    retryOnce(() => patch(path`/skills/${skillId}`, body, skill, opts)),
  deleteSkill: (skillId: string, opts?: CallOptions) =>
    retryOnce(() => remove(path`/skills/${skillId}`, deletion, opts)),
  // `installed` is the wanted state, not a toggle: false uninstalls, and a repeated request
  // changes nothing more.
  installSkill: (skillId: string, installed: boolean, opts?: CallOptions) =>
    retryOnce(() => put(path`/skills/${skillId}/install`, { installed }, installation, opts)),
  listSkillFiles: (skillId: string, opts?: CallOptions) =>
    get(path`/skills/${skillId}/files`, skillFiles, withShortTimeout(opts)),
  // The path is split so that each name goes through `segment` alone and the slashes stay
  // separators: "docs/a.md" becomes the parts "docs" and "a.md", joined again below "/files/".
  readSkillFile: (skillId: string, filePath: string, opts?: CallOptions) =>
    get(
      `${path`/skills/${skillId}/files`}/${filePath.split('/').map(segment).join('/')}`,
      skillFile,
      withShortTimeout(opts),
    ),
  importSkill: (url: string, opts?: CallOptions) =>
    post('/skills/import', { url }, skill, { ...opts, timeoutMs: IMPORT_TIMEOUT_MS }),
};
