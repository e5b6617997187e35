import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { addedItems, createSendOrFind } from '@/api/request/lostAnswers';
import { nameText } from '@/lib/readers';
import { allProjectsQuery, projectsQuery } from '@/work/library/projectQueries';

const sendOnce = createSendOrFind<Project>();

/** If the response is lost, looks for the new project instead of creating a second one. */
export function createProject(client: QueryClient, name: string): Promise<Project> {
  // The projects page and the drawer cache separate lists.
  const cachedLists = [projectsQuery, allProjectsQuery].flatMap(
    ({ queryKey }) => client.getQueryData(queryKey) ?? [],
  );
  const knownProjects = cachedLists.length ? cachedLists.flatMap(({ projects }) => projects ?? []) : null;
  const find = async () =>
    addedItems(knownProjects, (await api.listProjects()).projects).find(
      (project) => project.name === nameText(name),
    );
  return sendOnce(name, () => api.createProject(name), find);
}
