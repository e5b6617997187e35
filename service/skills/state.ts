/*
 * Defines which skills exist for an account and which it has installed, with the defaults for a
 * new skill and the seeded start.
 */
import { ANNA } from '../account/seededAccounts';
import type { Account } from '../account/state';
import { serverTime } from '../core/time';
import { SKILL_LIBRARY, type Skill } from './library';

type OwnSkill = Skill & { accountId: string };

export type SkillsState = {
  /**
   * Pairs of account and skill, since library skills are shared between accounts and can't carry
   * the mark themselves.
   */
  added: { accountId: string; skillId: string }[];
  own: OwnSkill[];
};

/**
 * Own skills come before the library, both in lists and when looking up an id.
 */
export const knownSkills = (state: SkillsState, account: Account): Skill[] => [
  ...state.own.filter(({ accountId }) => accountId === account.id),
  ...SKILL_LIBRARY,
];

/**
 * `given` is spread last and so replaces the defaults, including `slug`, which otherwise equals
 * the id.
 */
export const ownSkill = (accountId: string, id: string, given: Partial<Skill>): OwnSkill => ({
  accountId,
  id,
  slug: id,
  name_zh: '',
  name_en: '',
  description_zh: '',
  description_en: '',
  icon: 'flash',
  category: 'custom',
  curated: false,
  builtin: false,
  stars: 0,
  repo: '',
  source_url: '',
  pushed_at: serverTime(),
  instructions: '',
  ...given,
});

export const seedSkills = (): SkillsState => ({
  added: ['s-slides', 's-spreadsheet', 's-moving-checklist', 's-own-newsletter'].map((skillId) => ({
    accountId: ANNA,
    skillId,
  })),
  own: [
    ownSkill(ANNA, 's-own-newsletter', {
      slug: 'newsletter',
      name_en: 'Our newsletter',
      description_en: 'Five short pieces in our own tone',
      icon: 'mail',
      handwritten: true,
      instructions: 'Write **five pieces** of sixty words. Begin with the most useful one.',
    }),
  ],
});
