import type { Skill } from '@/api/endpoints/work/skills';
import { formatStars } from '@/i18n/formatStars';
import { groupedCount } from '@/i18n/groupedCount';
import type { UiLanguage } from '@/i18n/languages';
import { monthDayLabel } from '@/i18n/timeLabels';
import type { Translate } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import { isMySkill } from '@/skills/records/skill';

/** How many skills a repository holds; 0 for a skill by itself. */
const partCount = ({ parts, skill_count }: Skill) => parts?.length || skill_count || 0;

/** The line below the name. */
export function skillFacts(skill: Skill, t: Translate, language: UiLanguage): string {
  const count = partCount(skill);
  const stars = skill.mine ? '' : formatStars(skill.stars, language);
  return [
    count > 0 && t('skills.skillCount', { n: groupedCount(count) }),
    stars && `★ ${stars}`,
    skill.mine && t('skills.createdByYou'),
  ]
    .filter(Boolean)
    .join(' · ');
}

/** What adding it would do; "" where that needs no words. */
export function addingHint(skill: Skill, t: Translate): string {
  if (!skill.builtin || isMySkill(skill)) return '';
  if (skill.repo_entry) return t('skills.partAddShort');
  const count = partCount(skill);
  return count > 0 ? t('skills.repoAddShort', { n: groupedCount(count) }) : t('skills.addShort');
}

/** "owner/repository" of an address on GitHub; others as they are. */
export const sourceName = ({ source_url }: Skill): string =>
  (source_url ?? '').replace(/^https:\/\/github\.com\//, '').replace(/\/(blob|tree)\/.*$/s, '');

export function updatedLabel({ builtin, source_url, pushed_at }: Skill, t: Translate): string {
  if (!builtin || !source_url) return '';
  const pushed = parseTs(pushed_at);
  return pushed ? t('skills.updatedDaily', { date: monthDayLabel(pushed, t) }) : t('skills.syncedDaily');
}

/** A folder of many skills has no instructions of its own. */
export const hasInstructions = ({ source_url, instructions }: Skill): boolean =>
  !(source_url ?? '').includes('/tree/') && Boolean(instructions);
