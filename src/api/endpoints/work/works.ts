/*
 * Lists work documents, reports that a work was opened and fetches icons. Both reads fall back to
 * empty values; the report goes through `inBackground`, and its id is sent as text even when it is
 * a number.
 */
import { get, inBackground, post } from '@/api/request/calls';
import { anything, flag, id, list, mapOf, otherwise, type Read, record, text } from '@/lib/readers';

const workDoc = record(
  { file_id: id },
  {
    opened_at: text,
    updated_at: text,
    share_visibility: text,
    share_password_active: flag,
    icon_url: text,
    icon_bg: text,
  },
);
export type WorkDoc = Read<typeof workDoc>;

const workIcon = record({ icon_url: text }, { icon_bg: text });
export type WorkIcon = Read<typeof workIcon>;
const workIcons = otherwise(record({ app: mapOf(workIcon), doc: mapOf(workIcon) }), { app: {}, doc: {} });

export const workCalls = {
  listWorkDocs: () => get('/works/docs', otherwise(list(workDoc), [])),
  /** The server sorts works by when they were last opened. */
  markWorkOpened: (kind: 'app' | 'doc', workId: string | number) =>
    inBackground(post('/works/opened', { kind, id: String(workId) }, anything)),
  // A read sent as a post, so the ids travel in the body and not in the address.
  getWorkIcons: (appIds: readonly string[], docIds: readonly string[]) =>
    post('/works/icons', { app_ids: appIds, doc_ids: docIds }, workIcons),
};
