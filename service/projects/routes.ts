/*
 * Serves an account's projects: listing, creating, changing and deleting them, and attaching
 * files. Projects are objects in the shared state that the handlers change in place. A project
 * holds only the ids of its files, while chats and memories point back to it through their
 * projectId. Handlers with a project id in their path get the project through find, which also
 * checks the owner, and whole builds the full answer on top of listed.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { deleteConversations } from '../chats/deleteConversations';
import { previewOf } from '../chats/messages';
import { type ApiEnv, readBody, refuse, textOf, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { addLibraryFile, libraryFile, libraryRecord } from '../files/library';
import { keepProjectMemory } from '../memory/memories';
import type { Project } from './state';

/**
 * Anything but "project", including a missing value, means "default".
 */
const scopeOf = (value: unknown) => (value === 'project' ? 'project' : 'default');

export function projectRoutes(service: Service) {
  const { state, feed } = service;
  const routes = new Hono<ApiEnv>();

  // A project of another account gets the same 404 as one that doesn't exist.
  const find = (account: Account, id: string) =>
    state.projects.projects.find((one) => one.id === id && one.accountId === account.id) ??
    refuse(404, 'Project not found');

  // Incognito chats are left out, so they neither appear in a project nor add to its chat_count.
  // The latest chat comes first, which listed relies on for last_at.
  const chatsOf = ({ id }: Project) =>
    state.chats.conversations
      .filter((one) => one.projectId === id && one.incognitoAliveAt === undefined)
      .sort((a, b) => b.lastAt.localeCompare(a.lastAt));

  // The short form for lists. A project without chats takes its own updatedAt as last_at.
  const listed = (project: Project) => {
    const chats = chatsOf(project);
    return {
      id: project.id,
      name: project.name,
      description: project.description,
      instructions: project.instructions,
      memory_scope: project.memoryScope,
      pinned: project.pinned,
      archived: project.archived,
      example: project.example,
      created_at: project.createdAt,
      updated_at: project.updatedAt,
      last_at: chats[0]?.lastAt ?? project.updatedAt,
      chat_count: chats.length,
      file_count: project.files.length,
    };
  };

  // The full form: listed plus the files and chats themselves.
  const whole = (project: Project) => ({
    ...listed(project),
    files: project.files.flatMap(({ id, addedAt }) => {
      // The library may no longer have a file that the project still refers to. The empty array
      // makes flatMap drop that entry.
      const file = state.files.library.find((one) => one.id === id);
      // id and added_at come after the spread, so they win over fields of the same name in the
      // library's record.
      return file ? { ...libraryRecord(state, file), id, added_at: addedAt } : [];
    }),
    chats: chatsOf(project).map((chat) => ({
      id: chat.id,
      title: chat.title,
      last_at: chat.lastAt,
      last_msg: previewOf(chat.messages),
      is_streaming: service.replies.isRunning(chat.id),
      unread: chat.unread,
    })),
  });

  const notifyDevices = (account: Account) =>
    feed.send([account.id], { type: 'threads_changed', projects: true });

  routes.get('/projects', (c) => {
    const account = signedIn(c);
    // Archived projects are listed only on request, with the exact value "true".
    const all = c.req.query('include_archived') === 'true';
    const own = state.projects.projects.filter(
      (one) => one.accountId === account.id && (all || !one.archived),
    );
    return c.json({ projects: own.map(listed) });
  });

  routes.post('/projects', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const now = serverTime();
    // The name is checked while the object is built, so a blank one is refused before anything is
    // stored.
    const project: Project = {
      id: randomUUID(),
      accountId: account.id,
      name: textOf(body.name).trim() || refuse(400, 'A name is missing'),
      description: textOf(body.description),
      instructions: textOf(body.instructions),
      memoryScope: scopeOf(body.memory_scope),
      pinned: false,
      archived: false,
      example: false,
      createdAt: now,
      updatedAt: now,
      files: [],
    };
    state.projects.projects.push(project);
    keepProjectMemory(state, project);
    notifyDevices(account);
    return c.json(whole(project));
  });

  routes.get('/projects/:id', (c) => c.json(whole(find(signedIn(c), c.req.param('id')))));

  routes.patch('/projects/:id', async (c) => {
    const account = signedIn(c);
    const project = find(account, c.req.param('id'));
    const body = await readBody(c);
    // A blank name keeps the old one, whereas instructions may be emptied.
    if (typeof body.name === 'string') project.name = body.name.trim() || project.name;
    if (typeof body.instructions === 'string') project.instructions = body.instructions;
    if (typeof body.pinned === 'boolean') project.pinned = body.pinned;
    // Tests for presence instead of type: a null or unknown scope that was sent sets "default",
    // and a missing one changes nothing.
    if ('memory_scope' in body) project.memoryScope = scopeOf(body.memory_scope);
    keepProjectMemory(state, project);
    project.updatedAt = serverTime();
    notifyDevices(account);
    return c.json(whole(project));
  });

  routes.delete('/projects/:id', (c) => {
    const account = signedIn(c);
    const project = find(account, c.req.param('id'));
    // Taken before anything is removed, since both the deletion and the loop below need the full
    // list.
    const all = chatsOf(project);
    // The main assistant's chat and the service's own messages are never deleted with a project.
    const going =
      c.req.query('chats') === 'delete' ? all.filter((one) => one.kind !== 'ai' && !one.official) : [];
    deleteConversations(service, going);
    // Chats that remain live on outside any project. Without "chats=delete" in the query, these
    // are all of them.
    for (const chat of all) chat.projectId = null;
    state.projects.projects = state.projects.projects.filter((one) => one !== project);
    // Memories of the project go with it, even where its chats are kept.
    state.memory.memories = state.memory.memories.filter((one) => one.projectId !== project.id);
    notifyDevices(account);
    return c.json({ success: true });
  });

  routes.post('/projects/:id/text', async (c) => {
    const account = signedIn(c);
    const project = find(account, c.req.param('id'));
    const body = await readBody(c);
    // A blank title gives "Text.txt", and " Plan " gives "Plan.txt".
    const name = `${textOf(body.title).trim() || 'Text'}.txt`;
    const file = await addLibraryFile(
      service,
      { accountId: account.id, name },
      Buffer.from(textOf(body.content)),
    );
    // The text is now an ordinary library file, and the project keeps just its id.
    project.files.push({ id: file.id, addedAt: serverTime() });
    return c.json(whole(project));
  });

  routes.post('/projects/:id/files', async (c) => {
    const account = signedIn(c);
    const project = find(account, c.req.param('id'));
    // Files already attached are skipped, so sending one again keeps its first addedAt.
    const ids = textsOf((await readBody(c)).file_ids).filter(
      (id) => !project.files.some((one) => one.id === id),
    );
    // libraryFile looks the id up for this account before it is attached.
    for (const id of ids)
      project.files.push({ id: libraryFile(state, account, id).id, addedAt: serverTime() });
    return c.json(whole(project));
  });

  routes.delete('/projects/:id/files/:fileId', (c) => {
    const project = find(signedIn(c), c.req.param('id'));
    // Only the link goes: the file stays in the library. An id that isn't attached changes nothing
    // and still counts as success.
    project.files = project.files.filter((one) => one.id !== c.req.param('fileId'));
    return c.json({ success: true });
  });

  return routes;
}
