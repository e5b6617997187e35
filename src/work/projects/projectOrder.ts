import type { Project } from '@/api/endpoints/work/projects';
import { foldText } from '@/lib/foldText';
import { timestampMillis } from '@/lib/timestamps';

export const activityTime = ({ last_at, updated_at, created_at }: Project) =>
  last_at || updated_at || created_at;

const millisOf = (project: Project) => timestampMillis(activityTime(project)) || 0;

export function findProjects(projects: readonly Project[], text: string): Project[] {
  const query = foldText(text);
  return projects
    .filter(({ name }) => foldText(name).includes(query))
    .sort((one, other) => millisOf(other) - millisOf(one));
}
