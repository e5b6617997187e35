/*
 * Deletes projects from the server and edits the cached lists to match. The ids of the chats that
 * go along are collected first, from the cached thread list and the cached project pages. The
 * cache edits, the request for one project and the cleanup after it are then handed to
 * `deleteEach`, whose result is the list of refused projects.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { dropFromList, dropProject, dropThreads, editThreads } from '@/cache/cacheEdits';
import { deleteEach } from '@/cache/deleteEach';
import { forgetConversation } from '@/conversations/messages/forgetConversation';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';

type MayHaveProject = { project_id?: unknown };

/** The server keeps these chats when their project is deleted. */
const staysWithoutProject = ({ kind, official }: ThreadItem) => kind === 'ai' || official === true;

/** Ids of the chats that the server deletes along with the project, as far as this device knows them. */
function chatsDeletedWith(client: QueryClient, projectId: string): string[] {
  const threads = client.getQueryData(threadsQuery.queryKey)?.threads ?? [];
  // Kept ids come from the whole list, because the chats on a project page are not tested for
  // `kind` or `official` themselves.
  const keptIds = new Set(threads.filter(staysWithoutProject).map(({ id }) => String(id)));
  const listedIds = threads.filter((thread) => thread.project_id === projectId).map(({ id }) => String(id));
  const pageIds = client.getQueryData<Project>(['project', projectId])?.chats?.map(({ id }) => id) ?? [];
  // If 5 and 9 are listed, 7 and 9 are on the page, and 9 is the assistant, the result is 5 and 7.
  return [...new Set([...listedIds, ...pageIds])].filter((id) => !keptIds.has(id));
}

/** Also deletes the projects' chats and routines. Returns the projects that couldn't be deleted. */
export function deleteProjects(
  client: QueryClient,
  projects: readonly Project[],
): Promise<readonly Project[]> {
  const ids = new Set<unknown>(projects.map(({ id }) => id));
  // The null check comes first because `String(null)` would give the text "null".
  const isInProjects = ({ project_id }: MayHaveProject) => project_id != null && ids.has(String(project_id));
  // This has to run before `deleteEach`, whose edits drop these same threads from the list that is
  // read here.
  const chats = new Map(projects.map(({ id }) => [id, chatsDeletedWith(client, id)]));
  return deleteEach(client, projects, {
    edits: [
      ...projects.map(({ id }) => dropProject(id)),
      dropThreads((thread) => isInProjects(thread) && !staysWithoutProject(thread)),
      editThreads(isInProjects, { project_id: null }),
      dropFromList<MayHaveProject>(['today-schedules'], isInProjects),
    ],
    deleteItem: ({ id }) => api.deleteProject(id),
    afterEach({ id }) {
      client.removeQueries({ queryKey: ['project', id] });
      for (const chat of chats.get(id) ?? []) void forgetConversation(client, chat);
    },
    reload: [['projects'], ['threads'], ['today-schedules']],
  });
}
