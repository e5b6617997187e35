import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { dropFromList, dropProject, dropThreads, editThreads } from '@/cache/cacheEdits';
import { deleteEach } from '@/cache/deleteEach';
import { forgetConversation } from '@/conversations/messages/forgetConversation';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';

type InProject = { project_id?: unknown };

/** The server keeps these chats when their project is deleted. */
const staysWithoutProject = ({ kind, official }: ThreadItem) => kind === 'ai' || official === true;

/** Finds only chats that are cached on this device. */
function chatsGoingWith(client: QueryClient, projectId: string): string[] {
  const threads = client.getQueryData(threadsQuery.queryKey)?.threads ?? [];
  const staying = new Set(threads.filter(staysWithoutProject).map(({ id }) => String(id)));
  const listed = threads.filter((thread) => thread.project_id === projectId).map(({ id }) => String(id));
  const onPage = client.getQueryData<Project>(['project', projectId])?.chats?.map(({ id }) => id) ?? [];
  return [...new Set([...listed, ...onPage])].filter((id) => !staying.has(id));
}

/** Also deletes the projects' chats and routines. Returns the projects that couldn't be deleted. */
export function deleteProjects(
  client: QueryClient,
  projects: readonly Project[],
): Promise<readonly Project[]> {
  const ids = new Set<unknown>(projects.map(({ id }) => id));
  const isFiled = ({ project_id }: InProject) => project_id != null && ids.has(String(project_id));
  const chats = new Map(projects.map(({ id }) => [id, chatsGoingWith(client, id)]));
  return deleteEach(client, projects, {
    edits: [
      ...projects.map(({ id }) => dropProject(id)),
      dropThreads((thread) => isFiled(thread) && !staysWithoutProject(thread)),
      editThreads(isFiled, { project_id: null }),
      dropFromList<InProject>(['today-schedules'], isFiled),
    ],
    deleteOne: ({ id }) => api.deleteProject(id),
    afterEach({ id }) {
      client.removeQueries({ queryKey: ['project', id] });
      for (const chat of chats.get(id) ?? []) void forgetConversation(client, chat);
    },
    renew: [['projects'], ['threads'], ['today-schedules']],
  });
}
