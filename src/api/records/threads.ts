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
    /** Servers use any of the next three fields to say that a reply is being written. */
    is_streaming: flag,
    replying: flag,
    replying_bot: botAuthor,
    members: record({}, { count: number, preview: list(person) }),
    /** "viewer" or "member"; only in chats of others. */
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
    /** "cn": the chat is stored in mainland China. */
    storage_region: text,
    chat_model: text,
    reasoning_effort: text,
    /** Shown by this device until the server lists the chat. */
    temp: flag,
  },
);

export const threadsPage = record(
  { threads: list(threadItem) },
  {
    limit: number,
    has_more: flag,
    /** Counts all chats of the account, not only the listed ones. */
    unread_total: number,
    /** Chats stored in the other region (mainland or international): how many, and why they aren't listed. */
    remote: record({}, { state: text, count: number }),
  },
);

/** In a room with a friend, `title` is the friend's name. The room's id stands in for an unknown friend's. */
export const friendIn = ({ id, title, members, official }: ThreadItem) => ({
  user_id: String(id),
  ...members?.preview?.[0],
  name: title,
  official,
});

export type ThreadItem = Read<typeof threadItem>;
export type ThreadsPage = Read<typeof threadsPage>;
