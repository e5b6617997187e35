import { anything, either, flag, id, list, nameText, number, type Read, record, text } from '@/lib/readers';
import { bot, botAuthor } from './bot';
import { person } from './people';

export const THREADS_PAGE = 100;

const threadItem = record(
  { id: either(number, text), kind: text },
  {
    title: nameText,
    pinned: flag,
    unread: number,
    first_unread: id,
    last_at: text,
    /** Text, a list of content blocks, or a record with `text` or `content`. */
    last_msg: anything,
    /** Servers use any of these three to say that a reply is being written. */
    is_streaming: flag,
    replying: flag,
    replying_bot: botAuthor,
    members: record({}, { count: number, preview: list(person) }),
    /** "viewer" or "member" in chats of others. */
    share_role: text,
    owner: person,
    /** A chat of the service itself, which can't be renamed, moved or deleted. */
    official: flag,
    project_id: id,
    routine: anything,
    bot,
    bots: list(bot),
    avatar: text,
    app_id: id,
    context_kind: text,
    context_resource_id: id,
    /** "cn": the chat is stored on the mainland site. */
    storage_region: text,
    chat_model: text,
    reasoning_effort: text,
    temp: flag,
  },
);

export const threadsPage = record(
  { threads: list(threadItem) },
  {
    limit: number,
    has_more: flag,
    /** For the whole account, not only for these rows. */
    unread_total: number,
    /** The number of chats on the other site, and why they aren't shown. */
    remote: record({}, { state: text, count: number }),
  },
);

/** In a room with a friend, `title` is the friend's name. */
export const friendIn = ({ id, title, members, official }: ThreadItem) => ({
  user_id: String(id),
  ...members?.preview?.[0],
  name: title,
  official,
});

export type ThreadItem = Read<typeof threadItem>;
export type ThreadsPage = Read<typeof threadsPage>;
