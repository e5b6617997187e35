import { api } from '@/api/api';
import type { ProjectFile } from '@/api/endpoints/work/projects';
import { addedTo, createArrivals } from '@/api/request/answered';

const arrives = createArrivals<ProjectFile>();

/** Puts a text among the files of a project: only once, however often an answer is lost. */
export async function addProjectText(projectId: string, title: string, content: string): Promise<void> {
  const readFiles = async () => (await api.getProject(projectId)).files ?? [];
  const before = await readFiles();
  const bytes = new TextEncoder().encode(content).length;
  await arrives(
    `${projectId}\n${title}\n${content}`,
    () => api.addProjectText(projectId, title, content),
    async () => addedTo(before, await readFiles()).find(({ size }) => size === bytes),
  );
}
