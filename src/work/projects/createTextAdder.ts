import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { isUnanswered } from '@/lib/failure';

/** Sent, but nobody has said whether it has arrived. */
type Unsure = {
  readonly title: string;
  readonly content: string;
  /** The files from before. */
  readonly known: ReadonlySet<string>;
};

/** Puts texts among the files of a project: the same one only once, however often an answer is lost. */
export function createTextAdder() {
  let unsure: Unsure | null = null;
  return async (project: Project, title: string, content: string): Promise<void> => {
    const files = (unsure ? await api.getProject(project.id) : project).files ?? [];
    const isAgain = unsure?.title === title && unsure.content === content;
    const known = (isAgain && unsure?.known) || new Set(files.map(({ id }) => id));
    const bytes = new TextEncoder().encode(content).length;
    if (!files.some(({ id, size }) => !known.has(id) && size === bytes)) {
      unsure = { title, content, known };
      try {
        await api.addProjectText(project.id, title, content);
      } catch (failure) {
        if (!isUnanswered(failure)) unsure = null;
        throw failure;
      }
    }
    unsure = null;
  };
}
