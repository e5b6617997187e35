import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { WORKSPACE_FILES_QUERY_KEY } from './libraryFiles';

export const projectsQuery = queryOptions({ queryKey: ['projects'], queryFn: api.listProjects });

/** Every project of the user, archived ones too. */
export const allProjectsQuery = queryOptions({
  queryKey: ['projects', 'all'],
  queryFn: api.listProjectsPage,
});

/** After a change that the lists show too. What is brought into a project lies in the library as well. */
export async function renewProject(client: QueryClient, projectId: string): Promise<void> {
  await client.invalidateQueries({ queryKey: ['project', projectId] });
  for (const queryKey of [['projects'] as const, WORKSPACE_FILES_QUERY_KEY]) {
    void client.invalidateQueries({ queryKey });
  }
}
