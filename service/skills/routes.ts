/*
 * Serves the skills an account can see, which are its own and the library's: listing, search,
 * details, files and installing. Handlers look a skill up through `knownSkills` and shape it with
 * `skillRecord`, so the flags in the answers fit the signed-in account. Only installing changes
 * state, by rewriting the `added` list. Parts of a larger skill are found, shown and installed
 * through the skill they belong to.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, readBody, refuse } from '../core/http';
import { searchForm } from '../core/searchForm';
import type { Service } from '../core/service';
import { fileListOf, skillFiles } from './files';
import { SKILL_LIBRARY, type Skill } from './library';
import { partsOf, skillRecord } from './record';
import { knownSkills } from './state';

/** Long enough to see the list while it loads. */
const SEARCH_MS = 400;
/** Adding this skill is answered but not done. */
const REFUSES = 'refuses';

/**
 * The query must already have gone through `searchForm`, as the texts do here, or equal words may
 * not match. An empty query matches every skill.
 */
const contains = (skill: Skill, query: string) =>
  [skill.name_zh, skill.name_en, skill.description_zh, skill.description_en].some((text) =>
    searchForm(text).includes(query),
  );

function categoryCounts(skills: readonly Skill[]) {
  // A `Map` keeps insertion order, so categories come out in the order in which they first appear
  // among the skills.
  const counts = new Map<string, number>();
  for (const { category } of skills) counts.set(category, (counts.get(category) ?? 0) + 1);
  return [...counts].map(([key, count]) => ({ key, count }));
}

export function skillRoutes({ state: { skills: state } }: Service) {
  const routes = new Hono<ApiEnv>();
  const skillOf = (c: ApiContext) =>
    knownSkills(state, signedIn(c)).find(({ id }) => id === c.req.param('id')) ??
    refuse(404, 'Skill not found');

  routes.get('/skills', (c) => {
    const account = signedIn(c);
    const all = knownSkills(state, account);
    const listed = all.filter(({ hidden }) => !hidden);
    const { category, limit, offset } = c.req.query();
    // Without a category this is the start page: it leaves out skills that are neither curated,
    // installed nor the account's own. The counts still cover them, so a category can hold more
    // than is shown here.
    if (!category) {
      const records = listed.map((skill) => skillRecord(state, account, skill));
      return c.json({
        skills: records.filter(({ curated, installed, mine }) => curated || installed || mine),
        categories: categoryCounts(listed),
        has_more: false,
      });
    }
    const inCategory = listed.filter((skill) => skill.category === category);
    const from = Number(offset ?? 0);
    const page = inCategory.slice(from, from + Number(limit ?? 60));
    // With 130 skills in the category, offset 60 and limit 60, the page ends at 120, so `has_more`
    // is true. At offset 120 it holds 10, ends at 130 and is the last.
    return c.json({
      skills: page.map((skill) => skillRecord(state, account, skill)),
      has_more: from + page.length < inCategory.length,
    });
  });

  routes.get('/skills/search', async (c) => {
    const account = signedIn(c);
    const query = searchForm((c.req.query('q') ?? '').trim());
    await wait(SEARCH_MS);
    const hits = knownSkills(state, account).flatMap((skill) => {
      // A part is not a hit by itself. Its whole skill is returned instead, with the matching
      // parts under `matched`, even if the whole doesn't match the query.
      if (skill.partOf) return [];
      const matched = partsOf(skill).filter((part) => contains(part, query));
      if (!matched.length && !contains(skill, query)) return [];
      const found = skillRecord(state, account, skill);
      return matched.length
        ? { ...found, matched: matched.map((part) => skillRecord(state, account, part)) }
        : found;
    });
    return c.json({ skills: hits.slice(0, 40) });
  });

  routes.get('/skills/:id', (c) => {
    const account = signedIn(c);
    const skill = skillOf(c);
    const parts = partsOf(skill).map((part) => skillRecord(state, account, part));
    // For a skill that isn't a part, `partOf` is undefined and equals no id, so `repo_entry` is
    // left out below.
    const whole = SKILL_LIBRARY.find(({ id }) => id === skill.partOf);
    return c.json({
      ...skillRecord(state, account, skill),
      instructions: skill.instructions,
      ...(parts.length && { parts }),
      ...(whole && { repo_entry: skillRecord(state, account, whole) }),
    });
  });

  routes.get('/skills/:id/files', (c) => c.json(fileListOf(skillOf(c))));

  // The pattern `.+` lets the path contain slashes, so files in subfolders can be reached.
  routes.get('/skills/:id/files/:path{.+}', (c) => {
    const path = c.req.param('path');
    const file = skillFiles(skillOf(c)).find((one) => one.path === path) ?? refuse(404, 'File not found');
    return c.json({ content: file.content, text: file.text });
  });

  routes.put('/skills/:id/install', async (c) => {
    const account = signedIn(c);
    const skill = skillOf(c);
    if (skill.slug === REFUSES) return c.json({ ok: false, installed: false });
    const installed = (await readBody(c)).installed === true;
    const skillId = skill.partOf ?? skill.id;
    // The old pair is removed first in either case. Installing twice therefore leaves one pair,
    // and uninstalling something that isn't installed changes nothing.
    state.added = state.added.filter((one) => one.accountId !== account.id || one.skillId !== skillId);
    if (installed) state.added.push({ accountId: account.id, skillId });
    return c.json({ ok: true, installed });
  });

  return routes;
}
