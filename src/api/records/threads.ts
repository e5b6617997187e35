import { memoize } from '@/lib/memoize';
import { anything, either, flag, id, list, nameText, number, type Read, record, text } from '@/lib/readers';
import { bot, botAuthor } from './bot';
import { isToldApart, namesAmong, type Person, person, personName, toldApart } from './people';

/** The thread list grows by so many rows at a time. */
export const THREADS_PAGE = 100;

const sentThread = record(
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
    members: record({}, { count: number, preview: list(toldApart(person)) }),
    /** "viewer" or "member" in somebody else's chat. */
    share_role: text,
    owner: toldApart(person),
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

/** A room is called after the friend in it. */
const threadItem: typeof sentThread = (value) => {
  const thread = sentThread(value);
  if (thread?.kind !== 'room' || !thread.title) return thread;
  const title = personName({
    ...thread.members?.preview?.[0],
    name: thread.title,
    official: thread.official,
  });
  return title === thread.title ? thread : { ...thread, title };
};

const sentPage = record(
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

const saysWho = ({ members }: ThreadItem) => Boolean(members?.preview?.length);

/** Everybody whom the list names. Who is in a room may be in other chats, too. */
const peopleIn = ({ threads }: ThreadsPage): Person[] =>
  threads.flatMap((thread) => {
    if (thread.kind === 'room') return saysWho(thread) ? friendIn(thread) : [];
    return [...(thread.owner ? [thread.owner] : []), ...(thread.members?.preview ?? [])];
  });

/** A friend may have the name and picture of one: what is for the bot would reach the friend. */
const botsIn = ({ threads }: ThreadsPage) =>
  threads.flatMap(({ bot, bots }) => [...(bot ? [bot] : []), ...(bots ?? [])]);

export const threadsPage: typeof sentPage = (value) => {
  const page = sentPage(value);
  if (!page) return page;
  const botsInPage = botsIn(page);
  const friends = page.threads.filter(({ kind }) => kind === 'room').map(friendIn);
  const nameOf = namesAmong([...botsInPage, ...peopleIn(page)]);
  const nameInRooms = namesAmong([...botsInPage, ...friends]);
  const named = (one: Person) => ({ ...one, name: nameOf(one) });
  const threads = page.threads.map((thread) => {
    const { kind, title, owner, members } = thread;
    if (kind === 'room') {
      const titleOf = saysWho(thread) ? nameOf : nameInRooms;
      return title ? { ...thread, title: titleOf(friendIn(thread)) } : thread;
    }
    return {
      ...thread,
      ...(owner && { owner: named(owner) }),
      ...(members?.preview && { members: { ...members, preview: members.preview.map(named) } }),
    };
  });
  return { ...page, threads };
};

const nameInPage = memoize((page: ThreadsPage) => {
  const people = peopleIn(page);
  const nameOf = namesAmong([...botsIn(page), ...people]);
  return (person: Person) => people.find(({ user_id }) => user_id === person.user_id)?.name ?? nameOf(person);
});

/** Somebody's name, told apart from all whom the list of chats names. */
export function nameAmongThreads(page: ThreadsPage, person: Person): string {
  const name = person.name ?? '';
  const listed = nameInPage(page)(person);
  return isToldApart(listed, name) ? listed : name;
}

/** One row of the thread list. */
export type ThreadItem = Read<typeof threadItem>;
export type ThreadsPage = Read<typeof sentPage>;
