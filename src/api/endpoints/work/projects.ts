/*
 * Reads and changes projects on the server. Each record lists the fields an answer must have, then
 * those that may be missing, and the exported types are derived from these readers, so a changed
 * reader changes what callers can use. A project brings its files and chats along in the same
 * answer. Reads use the short timeout, while writes pass none.
 */
import { path, withQuery } from '@/api/request/callPaths';
import { get, patch, post, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import { anything, flag, id, list, nameText, number, orNull, type Read, record, text } from '@/lib/readers';

const projectFile = record(
  { id },
  {
    name: text,
    mime_type: text,
    size: number,
    modified: text,
    added_at: text,
    source_conversation_id: id,
    source_title: nameText,
  },
);
export type ProjectFile = Read<typeof projectFile>;

const projectChat = record(
  { id },
  { title: nameText, last_at: text, last_msg: anything, is_streaming: flag, unread: number },
);
export type ProjectChat = Read<typeof projectChat>;

const project = record(
  { id },
  {
    name: nameText,
    description: text,
    instructions: text,
    /** "project": the project has its own memory, which no other chat uses. */
    memory_scope: text,
    pinned: flag,
    archived: flag,
    example: flag,
    created_at: text,
    updated_at: text,
    last_at: text,
    chat_count: number,
    file_count: number,
    files: list(projectFile),
    chats: list(projectChat),
  },
);
export type Project = Read<typeof project>;

const projects = record({}, { projects: list(project) });
export type MemoryScope = 'default' | 'project';
export type ProjectPatch = {
  name?: string;
  instructions?: string;
  pinned?: boolean;
  memory_scope?: MemoryScope;
};

const shortTimeout = { timeoutMs: SHORT_TIMEOUT_MS };

export const projectCalls = {
  listProjects: () => get('/projects', projects, shortTimeout),
  listProjectsPage: () => get(withQuery('/projects', { include_archived: true }), projects, shortTimeout),
  // Not wrapped in `retryOnce`, since a second post could create a second project.
  createProject: (name: string, instructions = '', memoryScope: MemoryScope = 'default', description = '') =>
    post('/projects', { name, instructions, memory_scope: memoryScope, description }, project),
  getProject: (projectId: string) => get(path`/projects/${projectId}`, project, shortTimeout),
  // A patch sets fields to given values, so sending it twice ends in the same state. The answer
  // may be null, and callers must handle that.
  updateProject: (projectId: string, body: ProjectPatch) =>
    retryOnce(() => patch(path`/projects/${projectId}`, body, orNull(project))),
  // The query sends `chats=delete` each time, so callers can't choose to keep the chats.
  deleteProject: (projectId: string) =>
    remove(withQuery(path`/projects/${projectId}`, { chats: 'delete' }), anything),
  addProjectText: (projectId: string, title: string, content: string) =>
    post(path`/projects/${projectId}/text`, { title, content }, anything),
  // Files are named by id, so this can be repeated after a lost answer, unlike `addProjectText`,
  // which sends new content.
  addProjectFiles: (projectId: string, fileIds: readonly string[]) =>
    retryOnce(() => post(path`/projects/${projectId}/files`, { file_ids: fileIds }, anything)),
  removeProjectFile: (projectId: string, fileId: string) =>
    remove(path`/projects/${projectId}/files/${fileId}`, anything),
};
