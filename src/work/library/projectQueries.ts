import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { WORKSPACE_FILES_QUERY_KEY } from './libraryFiles';

export const projectsQuery = queryOptions({ queryKey: ['projects'], queryFn: api.listProjects });

/** Includes archived projects. */
export const allProjectsQuery = queryOptions({
  queryKey: ['projects', 'all'],
  queryFn: api.listProjectsPage,
});

/** Also refetches the library, which holds the project's files. */
export async function refetchProject(client: QueryClient, projectId: string): Promise<void> {
  await client.invalidateQueries({ queryKey: ['project', projectId] });
  for (const queryKey of [['projects'] as const, WORKSPACE_FILES_QUERY_KEY]) {
    void client.invalidateQueries({ queryKey });
  }
}
