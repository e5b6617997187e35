import { flag, id, list, nameText, number, oneOf, type Read, record, text } from '@/lib/readers';
import { person } from './people';

/** Who may open a shared chat, file or app. */
export const shareAccess = record(
  {},
  {
    /** Only the owner, the friends in `grants`, or whoever has the link. */
    visibility: oneOf('private', 'users', 'link'),
    grants: list(person),
    has_password: flag,
    /** Null also when there is one that can't be shown again. */
    password: text,
    password_supported: flag,
    /** Whoever opens the link must give the password. */
    password_active: flag,
    link_url: text,
    title: nameText,
    site: record({}, { host: text }),
    versions: list(record({ id }, { index: number, note: text })),
    /** The version that others see; null: the latest. */
    pinned_version: id,
    scope: oneOf('message', 'conversation'),
    /** When the shared copy of the chat was taken. */
    snapshot_at: text,
    conversation_id: id,
    /** After a change: the friends who got access by it. */
    new_grantee_ids: list(id),
  },
);
export type ShareAccess = Read<typeof shareAccess>;
