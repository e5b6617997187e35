import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

export const projectsQuery = queryOptions({ queryKey: ['projects'], queryFn: api.listProjects });

/** Every project of the user, archived ones too. */
export const allProjectsQuery = queryOptions({
  queryKey: ['projects', 'all'],
  queryFn: api.listProjectsPage,
});
