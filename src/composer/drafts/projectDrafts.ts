// Names of drafts with text for a project that isn't saved yet.

export const instructionsDraft = (projectId: string) => `instructions:${projectId}`;
export const textTitleDraft = (projectId: string) => `text-title:${projectId}`;
export const textDraft = (projectId: string) => `text:${projectId}`;
export const filesDraft = (projectId: string) => `files:${projectId}`;

/** For the last text that was sent without getting an answer. */
export const sentTextDraft = (projectId: string) => `text-sent:${projectId}`;

/** The id of the project, or null for other drafts. */
export const projectOfDraft = (name: string): string | null =>
  /^(?:instructions|text-title|text|files):([^:]+)/.exec(name)?.[1] ?? null;
