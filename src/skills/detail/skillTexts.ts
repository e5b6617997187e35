import type { Skill, SkillFiles } from '@/api/endpoints/work/skills';
import { dateFormatter, WHOLE_DATE } from '@/i18n/dateFormatters';
import { formatStars } from '@/i18n/formatStars';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import { isMySkill } from '@/skills/records/skill';

const partCount = ({ parts, skill_count }: Skill) => parts?.length || skill_count || 0;

/** Such as "12 skills · ★ 3.4k". */
export function skillSubtitle(skill: Skill, t: Translate, language: UiLanguage): string {
  const count = partCount(skill);
  const stars = skill.mine ? '' : formatStars(skill.stars, language);
  return [
    count > 0 && t('skills.skillCount', { count }),
    stars && `★ ${stars}`,
    skill.mine && t('skills.createdByYou'),
  ]
    .filter(Boolean)
    .join(' · ');
}

/** Returns "" where it is obvious what adding the skill does. */
export function addingHint(skill: Skill, t: Translate): string {
  if (!skill.builtin || isMySkill(skill)) return '';
  if (skill.repo_entry) return t('skills.partAddShort');
  const count = partCount(skill);
  return count > 0 ? t('skills.repoAddShort', { count }) : t('skills.addShort');
}

/** Returns "owner/repository" for GitHub URLs; other URLs stay as they are. */
export const sourceName = ({ source_url }: Skill): string =>
  (source_url ?? '').replace(/^https:\/\/github\.com\//, '').replace(/\/(blob|tree)\/.*$/s, '');

export function updatedLabel(skill: Skill, t: Translate, language: UiLanguage): string {
  const { builtin, source_url, pushed_at } = skill;
  if (!builtin || !source_url) return '';
  const time = parseTs(pushed_at);
  const date = time && dateFormatter(language, WHOLE_DATE)?.format(time);
  return date ? t('skills.updatedDaily', { date }) : t('skills.syncedDaily');
}

/** A URL with "/tree/" usually leads to a GitHub folder of many skills, which has no instructions. */
export const hasInstructions = ({ source_url, instructions }: Skill): boolean =>
  Boolean(instructions) || !source_url?.includes('/tree/');

/** `total` includes files that the server doesn't list. */
export const fileCount = ({ total, files }: SkillFiles): number => Math.max(total ?? 0, files?.length ?? 0);

export const fileSize = (bytes: number): string =>
  bytes < 1024 ? `${bytes} B` : `${Math.round(bytes / 1024)} KB`;

/** Files without code. */
const PLAIN_FILES = /^(?:SKILL\.md|LICENSE(?:\.txt|\.md)?)$/i;

export function fileNotes(skill: Skill, list: SkillFiles, t: Translate): string[] {
  const tools = list.tools ?? [];
  const isPlain = (list.files ?? []).every(({ path }) => PLAIN_FILES.test(path));
  const main = isPlain
    ? t(tools.length ? 'skills.filesOnlyUpstream' : 'skills.filesOnlyInstructions')
    : t(skill.builtin ? 'skills.filesHint' : 'skills.filesHintOwn', { count: fileCount(list) });
  return [
    main,
    ...tools.map(({ name, version, ready }) =>
      t(ready ? 'skills.toolReady' : 'skills.toolMissing', {
        tool: [name, version].filter(Boolean).join(' '),
      }),
    ),
  ];
}

/** From the address of a SKILL.md on GitHub to that of its folder. */
export const folderAddress = (source: string): string =>
  source.replace('/blob/', '/tree/').replace(/\/SKILL\.md$/i, '');
