// What is on its way into a project waits among the drafts, under these names.

export const instructionsDraft = (projectId: string) => `instructions:${projectId}`;
export const textTitleDraft = (projectId: string) => `text-title:${projectId}`;
export const textDraft = (projectId: string) => `text:${projectId}`;
export const filesDraft = (projectId: string) => `files:${projectId}`;

/** Under which is noted what was sent last and got no answer: nothing that somebody could miss. */
export const sentTextDraft = (projectId: string) => `text-sent:${projectId}`;

/** The project that such a name belongs to; null for drafts of chats. */
export const projectOfDraft = (name: string): string | null =>
  /^(?:instructions|text-title|text|files):([^:]+)/.exec(name)?.[1] ?? null;
