/*
 * Handles the skills an account owns: importing them by link, writing, editing and deleting them.
 * The handlers resolve the account through `signedIn` and work on the `skills` state that the
 * other skill routes read too. Two lists in it belong together: `own` holds the skills themselves,
 * `added` pairs accounts with the skills they have installed. Creating a skill writes to both and
 * deleting one clears it from both. Import, create and edit answer with the skill's record plus
 * its instructions.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import type { Skill } from './library';
import { skillRecord } from './record';
import { knownSkills, ownSkill, type SkillsState } from './state';

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const IMPORT_MS = 800;
/** Longer than the app's timeout. */
const SLOW_IMPORT_MS = 40_000;
const MANY = 3;

const REPOSITORY_LINK = /^(https?:\/\/)?(www\.)?github\.com\/[\w.-]+\/[\w.-]+/i;

function addOwn(state: SkillsState, account: Account, given: Partial<Skill>): Skill {
  const id = `s-own-${randomUUID().slice(0, 8)}`;
  const skill = ownSkill(account.id, id, given);
  state.own.push(skill);
  state.added.push({ accountId: account.id, skillId: id });
  return skill;
}

/** Returns the existing copy when the same link is imported again. */
function bringAgain(state: SkillsState, account: Account, given: Partial<Skill>): Skill {
  // The link alone can't identify a copy, because one import may bring several skills with the
  // same link, told apart by name.
  const known = state.own.find(
    (one) =>
      one.accountId === account.id && one.source_url === given.source_url && one.name_en === given.name_en,
  );
  if (!known) return addOwn(state, account, given);
  // An uninstalled skill stays in `own` without its pair in `added`. Importing it again restores
  // the pair, and the check prevents a second one.
  if (!state.added.some(({ skillId }) => skillId === known.id))
    state.added.push({ accountId: account.id, skillId: known.id });
  return known;
}

async function readEdit(c: ApiContext): Promise<Partial<Skill>> {
  const { name, description, instructions } = await readBody(c);
  // Editing passes through here as well, so a patch has to carry name and instructions even if
  // just the description changes. Trimming is for the check alone; the text is stored as typed.
  if (!textOf(name).trim() || !textOf(instructions).trim())
    refuse(422, 'A skill needs a name and instructions');
  return {
    name_zh: textOf(name),
    name_en: textOf(name),
    description_zh: textOf(description),
    description_en: textOf(description),
    instructions: textOf(instructions),
  };
}

export function ownSkillRoutes({ state: { skills: state }, changed }: Service) {
  const routes = new Hono<ApiEnv>();
  const answer = (account: Account, skill: Skill) => ({
    ...skillRecord(state, account, skill),
    instructions: skill.instructions,
  });

  // Inside this function the name hides the imported `ownSkill`, which `addOwn` still uses. An id
  // the account can't see gives 404, a library skill gives 403. The result is the stored object
  // itself, so changing it changes the state.
  function ownSkill(account: Account, id: string | undefined) {
    const known =
      knownSkills(state, account).find((skill) => skill.id === id) ?? refuse(404, 'Skill not found');
    return state.own.find((skill) => skill.id === known.id) ?? refuse(403, 'Not your skill');
  }

  routes.post('/skills/import', async (c) => {
    const account = signedIn(c);
    const url = textOf((await readBody(c)).url);
    if (!REPOSITORY_LINK.test(url) || url.endsWith('fail')) refuse(400, 'No skill was found there');
    await wait(url.endsWith('slow') ? SLOW_IMPORT_MS : IMPORT_MS);
    const folder = url.split('/').filter(Boolean).at(-1) ?? 'skill';
    const bring = (name: string) =>
      bringAgain(state, account, {
        name_en: name,
        description_en: 'Brought along from elsewhere',
        category: 'imported',
        icon: 'logo-github',
        source_url: url,
        instructions: `# ${name}\n\nGo through [the list](checklist.md) first.`,
      });
    const count = url.endsWith('many') ? MANY : 1;
    // The first skill keeps the plain name and later ones are numbered from 2: a link ending in
    // `/tools-many` gives `tools-many`, `tools-many 2` and `tools-many 3`.
    const skills = Array.from({ length: count }, (_, place) =>
      bring(place ? `${folder} ${place + 1}` : folder),
    );
    changed();
    const [first] = skills;
    return first ? c.json({ ...answer(account, first), imported: count }) : refuse(500, 'Nothing came');
  });

  routes.post('/skills', async (c) => {
    const account = signedIn(c);
    return c.json(answer(account, addOwn(state, account, { ...(await readEdit(c)), handwritten: true })));
  });

  routes.patch('/skills/:id', async (c) => {
    const account = signedIn(c);
    const skill = ownSkill(account, c.req.param('id'));
    return c.json(answer(account, Object.assign(skill, await readEdit(c))));
  });

  routes.delete('/skills/:id', (c) => {
    const skill = ownSkill(signedIn(c), c.req.param('id'));
    state.own = state.own.filter(({ id }) => id !== skill.id);
    state.added = state.added.filter(({ skillId }) => skillId !== skill.id);
    return c.json({ ok: true });
  });

  return routes;
}
