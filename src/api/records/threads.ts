import { anything, either, flag, id, list, nameText, number, type Read, record, text } from '@/lib/readers';
import { bot, botAuthor } from './bot';
import { person } from './people';

/** The thread list grows by so many rows at a time. */
export const THREADS_PAGE = 100;

const threadItem = record(
  { id: either(number, text), kind: text },
  {
    title: nameText,
    pinned: flag,
    unread: number,
    /** Where the transcript of the main assistant opens. */
    first_unread: id,
    last_at: text,
    /** Text, content blocks, or a record with `text` or `content`. */
    last_msg: anything,
    /** A reply is being written; any of the three says so. */
    is_streaming: flag,
    replying: flag,
    replying_bot: botAuthor,
    members: record({}, { count: number, preview: list(person) }),
    /** "viewer" or "member" in somebody else's chat. */
    share_role: text,
    owner: person,
    /** Of the service itself: can't be renamed, moved or deleted. */
    official: flag,
    project_id: id,
    /** Set when the chat belongs to a routine. */
    routine: anything,
    bot,
    bots: list(bot),
    avatar: text,
    app_id: id,
    context_kind: text,
    context_resource_id: id,
    /** "cn": stored at the mainland site. */
    storage_region: text,
    chat_model: text,
    reasoning_effort: text,
    /** Put in by the app before the server lists the chat. */
    temp: flag,
  },
);

export const threadsPage = record(
  { threads: list(threadItem) },
  {
    /** How many rows the server applied. */
    limit: number,
    has_more: flag,
    /** Over the whole account, not only these rows. */
    unread_total: number,
    /** Chats kept at the other site, and what stands in the way of showing them. */
    remote: record({}, { state: text, count: number }),
  },
);

/** Who is in a room goes by its title. */
export const friendIn = ({ id, title, members, official }: ThreadItem) => ({
  user_id: String(id),
  ...members?.preview?.[0],
  name: title,
  official,
});

/** One row of the thread list. */
export type ThreadItem = Read<typeof threadItem>;
export type ThreadsPage = Read<typeof threadsPage>;
