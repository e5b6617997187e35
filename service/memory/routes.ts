import { setTimeout as pause } from 'node:timers/promises';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { choicesOf, findEntry, forgetEntry, memoryFor, resetMemory } from './memories';
import type { MemoryEntry } from './state';

const ABOUT_YOU = ['profile', 'preferences'];
/** Longer than the app's timeout. */
const SLOW_REVISION_MS = 130_000;

const record = ({ id, title, text, createdAt, updatedAt }: MemoryEntry) => ({
  id,
  title,
  text,
  created_at: createdAt,
  updated_at: updatedAt,
});

export function memoryRoutes({ state, changed }: Service) {
  const routes = new Hono<ApiEnv>();

  const projectOf = (c: ApiContext) => {
    const id = c.req.query('project_id');
    if (!id) return null;
    const { id: accountId } = signedIn(c);
    const project = state.projects.projects.find((one) => one.id === id && one.accountId === accountId);
    return project ?? refuse(404, 'Project not found');
  };
  const memoryOf = (c: ApiContext) => memoryFor(state, signedIn(c).id, projectOf(c)?.id);

  routes.get('/memory', (c) => {
    const project = projectOf(c);
    const memory = memoryOf(c);
    const { enabled, sensitive } = choicesOf(state, memory.accountId);
    return c.json({
      enabled,
      sensitive,
      scope: memory.projectId ? 'project' : 'account',
      ...(memory.projectId && { use_account_memory: project?.memoryScope === 'default' }),
      you: memory.you.map(record),
      topics: memory.topics.map(record),
    });
  });

  routes.delete('/memory', (c) => {
    resetMemory(state, memoryOf(c));
    return c.json({ success: true });
  });

  routes.patch('/memory/settings', async (c) => {
    const { id } = signedIn(c);
    const body = await readBody(c);
    const choices = choicesOf(state, id);
    if (typeof body.enabled === 'boolean') choices.enabled = body.enabled;
    if (typeof body.sensitive === 'boolean') choices.sensitive = body.sensitive;
    if (!choices.sensitive) {
      for (const memory of state.memory.memories.filter((one) => one.accountId === id)) {
        memory.topics = memory.topics.filter((one) => !one.sensitive);
      }
    }
    return c.json({ enabled: choices.enabled, sensitive: choices.sensitive });
  });

  routes.get('/memory/instructions', (c) =>
    c.json({ instructions: choicesOf(state, signedIn(c).id).instructions }),
  );

  routes.put('/memory/instructions', async (c) => {
    const choices = choicesOf(state, signedIn(c).id);
    choices.instructions = textOf((await readBody(c)).instructions);
    return c.json({ instructions: choices.instructions });
  });

  routes.delete('/memory/topics/:id', (c) => {
    const memory = memoryOf(c);
    forgetEntry(memory, findEntry(memory, c.req.param('id')).id);
    return c.json({ success: true });
  });

  routes.put('/memory/topics/:id', async (c) => {
    const memory = memoryOf(c);
    const id = c.req.param('id');
    const { title, text } = await readBody(c);
    const at = serverTime();
    // Creates the entry when the user writes it first.
    if (ABOUT_YOU.includes(id) && !memory.you.some((one) => one.id === id)) {
      memory.you.push({ id, title: '', text: '', createdAt: at, updatedAt: at });
    }
    const entry = findEntry(memory, id);
    Object.assign(entry, { title: textOf(title).trim(), text: textOf(text).trim(), updatedAt: at });
    return c.json(record(entry));
  });

  routes.post('/memory/topics/:id/revise', async (c) => {
    const memory = memoryOf(c);
    const id = c.req.param('id');
    const instruction =
      textOf((await readBody(c)).instruction).trim() || refuse(400, 'Nothing was asked for');
    const at = serverTime();
    const isEmptyAboutYou = ABOUT_YOU.includes(id) && !memory.you.some((one) => one.id === id);
    const entry = isEmptyAboutYou
      ? { id, title: '', text: '', createdAt: at, updatedAt: at }
      : findEntry(memory, id);
    if (/\bslow\b/i.test(instruction)) await pause(SLOW_REVISION_MS, undefined, { ref: false });
    if (/\bnothing\b/i.test(instruction)) return c.json({ changed: false });
    if (/\bforget\b/i.test(instruction)) {
      forgetEntry(memory, id);
      changed();
      return c.json({ changed: true, topic: null });
    }
    if (isEmptyAboutYou) memory.you.push(entry);
    entry.text = [entry.text, instruction].filter(Boolean).join('\n');
    entry.updatedAt = serverTime();
    changed();
    return c.json({ changed: true, topic: record(entry) });
  });

  return routes;
}
