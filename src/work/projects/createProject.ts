import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { addedTo, createArrivals } from '@/api/request/answered';
import { nameText } from '@/lib/readers';
import { allProjectsQuery, projectsQuery } from '@/work/library/projectQueries';

const arrives = createArrivals<Project>();

/** Makes a project. When only the answer is lost, it is found: whoever tried again would have two of them. */
export function createProject(client: QueryClient, name: string): Promise<Project> {
  // The page of projects and the drawer each have a list of their own.
  const lists = [projectsQuery, allProjectsQuery].flatMap(
    ({ queryKey }) => client.getQueryData(queryKey) ?? [],
  );
  const known = lists.length ? lists.flatMap(({ projects }) => projects ?? []) : null;
  const find = async () =>
    addedTo(known, (await api.listProjects()).projects).find((project) => project.name === nameText(name));
  return arrives(name, () => api.createProject(name), find);
}
