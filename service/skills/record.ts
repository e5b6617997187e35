/*
 * Turns a skill into the record sent to clients, without its instructions and internal marks but
 * with flags for this account.
 */
import type { Account } from '../account/state';
import { SKILL_LIBRARY, type Skill } from './library';
import type { SkillsState } from './state';

export const partsOf = (skill: Skill) => SKILL_LIBRARY.filter(({ partOf }) => partOf === skill.id);

export function skillRecord(state: SkillsState, account: Account, skill: Skill) {
  const { partOf, hidden, handwritten, instructions, ...rest } = skill;
  // A part has no entry of its own: it counts as added when its whole skill is.
  const isAdded = state.added.some(
    ({ accountId, skillId }) => accountId === account.id && skillId === (partOf ?? skill.id),
  );
  return {
    ...rest,
    installed: isAdded,
    favorited: isAdded,
    mine: state.own.some(({ id }) => id === skill.id),
    skill_count: partsOf(skill).length || undefined,
  };
}
