import { flag, id, list, nameText, number, oneOf, type Read, record, text } from '@/lib/readers';
import { person } from './people';

export const shareAccess = record(
  {},
  {
    /** "private": only the owner; "users": also the friends in `grants`; "link": everybody who has the link. */
    visibility: oneOf('private', 'users', 'link'),
    grants: list(person),
    has_password: flag,
    /** Null if the share has no password, or if the server can't show it again. */
    password: text,
    password_supported: flag,
    password_active: flag,
    link_url: text,
    title: nameText,
    site: record({}, { host: text }),
    versions: list(record({ id }, { index: number, note: text })),
    /** The version that others see; null: always the latest. */
    pinned_version: id,
    scope: oneOf('message', 'conversation'),
    snapshot_at: text,
    conversation_id: id,
    /** Only after a change: the friends who got access by this change. */
    new_grantee_ids: list(id),
  },
);
export type ShareAccess = Read<typeof shareAccess>;
