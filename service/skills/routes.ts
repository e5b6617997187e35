import { setTimeout as wait } from 'node:timers/promises';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiEnv, readBody, refuse } from '../core/http';
import type { Service } from '../core/service';
import { SKILL_LIBRARY, type Skill } from './library';
import { knownSkills, type SkillsState } from './state';

/** Long enough to see what a list shows meanwhile. */
const SEARCH_MS = 400;
/** Adding it is answered, but not done. */
const REFUSES = 'refuses';

const partsOf = (skill: Skill) => SKILL_LIBRARY.filter(({ partOf }) => partOf === skill.id);

/** A skill as its account sees it. */
function record(state: SkillsState, account: Account, skill: Skill) {
  const { partOf, hidden, instructions, ...rest } = skill;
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

const contains = (skill: Skill, query: string) =>
  [skill.name_zh, skill.name_en, skill.description_zh, skill.description_en].some((text) =>
    text.toLowerCase().includes(query),
  );

function categoryCounts(skills: readonly Skill[]) {
  const counts = new Map<string, number>();
  for (const { category } of skills) counts.set(category, (counts.get(category) ?? 0) + 1);
  return [...counts].map(([key, count]) => ({ key, count }));
}

export function skillRoutes({ state: { skills: state } }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/skills', (c) => {
    const account = signedIn(c);
    const all = knownSkills(state, account);
    const listed = all.filter(({ hidden }) => !hidden);
    const { category, limit, offset } = c.req.query();
    if (!category) {
      const records = listed.map((skill) => record(state, account, skill));
      return c.json({
        skills: records.filter(({ curated, installed, mine }) => curated || installed || mine),
        categories: categoryCounts(listed),
        has_more: false,
      });
    }
    const inCategory = listed.filter((skill) => skill.category === category);
    const from = Number(offset ?? 0);
    const page = inCategory.slice(from, from + Number(limit ?? 60));
    return c.json({
      skills: page.map((skill) => record(state, account, skill)),
      has_more: from + page.length < inCategory.length,
    });
  });

  routes.get('/skills/search', async (c) => {
    const account = signedIn(c);
    const query = (c.req.query('q') ?? '').trim().toLowerCase();
    await wait(SEARCH_MS);
    const hits = knownSkills(state, account).flatMap((skill) => {
      if (skill.partOf) return [];
      const matched = partsOf(skill).filter((part) => contains(part, query));
      if (!matched.length && !contains(skill, query)) return [];
      const found = record(state, account, skill);
      return matched.length
        ? { ...found, matched: matched.map((part) => record(state, account, part)) }
        : found;
    });
    return c.json({ skills: hits.slice(0, 40) });
  });

  routes.get('/skills/:id', (c) => {
    const account = signedIn(c);
    const skill =
      knownSkills(state, account).find(({ id }) => id === c.req.param('id')) ??
      refuse(404, 'Skill not found');
    const parts = partsOf(skill).map((part) => record(state, account, part));
    const whole = SKILL_LIBRARY.find(({ id }) => id === skill.partOf);
    return c.json({
      ...record(state, account, skill),
      instructions: skill.instructions,
      ...(parts.length && { parts }),
      ...(whole && { repo_entry: record(state, account, whole) }),
    });
  });

  routes.put('/skills/:id/install', async (c) => {
    const account = signedIn(c);
    const skill =
      knownSkills(state, account).find(({ id }) => id === c.req.param('id')) ??
      refuse(404, 'Skill not found');
    if (skill.slug === REFUSES) return c.json({ ok: false, installed: false });
    const installed = (await readBody(c)).installed === true;
    const skillId = skill.partOf ?? skill.id;
    state.added = state.added.filter((one) => one.accountId !== account.id || one.skillId !== skillId);
    if (installed) state.added.push({ accountId: account.id, skillId });
    return c.json({ ok: true, installed });
  });

  return routes;
}
