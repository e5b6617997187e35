import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, refuse } from '../core/http';
import type { Service } from '../core/service';
import { HOUR } from '../core/time';
import { uploadedFiles } from '../files/uploads';
import { importChats } from './importChats';
import { readExport } from './readExport';
import type { HistoryImport } from './state';

const LARGEST_FILE = 95 * 1024 * 1024;
/** Larger files are read in the background. */
const SMALL_FILE = 1024 * 1024;
const READING_MS = 6000;
const QUEUE_MS = 2000;

function stateOf({ begunAt, chats, readyAt }: HistoryImport): string {
  if (begunAt !== null) return chats.length ? 'running' : 'completed';
  if (Date.now() >= readyAt) return 'ready';
  return Date.now() < readyAt - READING_MS + QUEUE_MS ? 'queued' : 'running';
}

const countsOf = (job: HistoryImport) =>
  job.begunAt !== null || Date.now() >= job.readyAt
    ? { conversation_count: job.conversationCount, message_count: job.messageCount }
    : {};

const record = (job: HistoryImport) => ({
  id: job.id,
  state: stateOf(job),
  source: 'chatgpt',
  filename: job.filename,
  ...countsOf(job),
  imported_count: job.imported,
  skipped_count: job.skipped,
});

export function importRoutes(service: Service) {
  const { imports: state } = service.state;
  const routes = new Hono<ApiEnv>();
  const running = new Set<string>();

  const find = (c: ApiContext) => {
    const { id: accountId } = signedIn(c);
    const job = state.imports.find((one) => one.id === c.req.param('id') && one.accountId === accountId);
    return job ?? refuse(404, 'Import not found');
  };
  /** Continues an import that a restart of the service interrupted. */
  const goOn = (job: HistoryImport) => {
    if (stateOf(job) === 'running' && job.begunAt !== null) importChats(service, job, running);
    return job;
  };

  routes.post('/history-imports', async (c) => {
    const { id: accountId } = signedIn(c);
    const { files } = await uploadedFiles(c, 'file');
    const [file] = files;
    if (!file) return refuse(400, 'invalid_export');
    if (file.size > LARGEST_FILE) return refuse(413, 'file_too_large');
    const chats = readExport(new Uint8Array(await file.arrayBuffer()));
    const now = Date.now();
    const job: HistoryImport = {
      id: randomUUID(),
      accountId,
      filename: file.name,
      uploadedAt: now,
      readyAt: now + (file.size > SMALL_FILE ? READING_MS : 0),
      begunAt: null,
      messageCount: chats.reduce((sum, { messages }) => sum + messages.length, 0),
      conversationCount: chats.length,
      imported: 0,
      skipped: 0,
      chats,
    };
    state.imports.push(job);
    return c.json(record(job));
  });

  routes.get('/history-imports/:id', (c) => c.json(record(goOn(find(c)))));

  routes.post('/history-imports/:id/commit', (c) => {
    const job = find(c);
    if (job.begunAt === null) {
      if (Date.now() > job.uploadedAt + HOUR) return refuse(410, 'import_expired');
      if (stateOf(job) !== 'ready') return refuse(409, 'The file is still being read');
      job.begunAt = Date.now();
    }
    return c.json(record(goOn(job)));
  });

  routes.delete('/history-imports/:id', (c) => {
    const job = find(c);
    state.imports = state.imports.filter((one) => one !== job);
    return c.json({ success: true });
  });

  return routes;
}
