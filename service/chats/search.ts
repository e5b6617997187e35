/*
 * Searches the titles and messages of the chats and rooms an account can read. `chatsOf` brings
 * both kinds into one shape, `searchChats` decides which words a message must still contain, and
 * `findIn` tests one message and cuts an excerpt around the hit. Replies are first reduced to the
 * words a reader sees. Titles and texts are compared in the form that `searchForm` gives them, so
 * the query has to arrive in that form already.
 */
import MarkdownParser, { type Token } from 'markdown-it';
import { escapeRegExp } from '@/lib/escapeRegExp';
import { oneLine } from '@/lib/oneLine';
import { withoutChartReferences } from '@/render/markup/chartMarkers';
import { cleanReplyText } from '@/render/markup/cleanReplyText';
import { isProductTag, replaceBlocks } from '@/render/markup/replyMarkup';
import { sourceMarkRemover } from '@/render/markup/sourceMarks';
import type { Account } from '../account/state';
import { isRecord, textOf } from '../core/http';
import { searchForm } from '../core/searchForm';
import type { State } from '../features';
import { friendIn, visibleMessages } from '../rooms/roomThreads';
import { readableMessages, roleIn } from './access';
import { textOfContent } from './messages';
import { personRecord } from './people';

const EXCERPT_BEFORE = 30;
const EXCERPT_LENGTH = 120;
/** How many characters earlier an excerpt may begin to show another hit or a whole word. */
const NEARBY = 40;
/** The most hits from one chat, so that others have room. */
const MOST_OF_ONE = 5;

const LINKED = /(?<!!\[[^\][\n]*)\]\((https?:\/\/[^\s()]+)/g;
/** Next to Chinese characters this parser leaves asterisks that the client renders as bold. */
const BOLD = /\*\*([^*]+)\*\*/g;

const parser = new MarkdownParser();

const wordsOf = (tokens: readonly Token[]): string =>
  tokens
    .map(({ type, content, children }) => {
      if (type === 'image') return '';
      // The content of an inline token is raw markdown, so its children are walked instead. The
      // added blank keeps the last word of one block apart from the first word of the next.
      if (type === 'inline') return `${wordsOf(children ?? [])} `;
      return /break$|^fence$|^code_block$/.test(type) ? `${content} ` : content;
    })
    .join('');

/** A reply's readable text without cards, followed by the targets of its links, which can be searched, too. */
function replyWords(reply: string): string {
  const markdown = cleanReplyText(withoutChartReferences(replaceBlocks(reply, isProductTag)));
  const words = sourceMarkRemover(reply)(wordsOf(parser.parse(markdown, {}))).replace(BOLD, '$1');
  // Addresses are taken from the raw reply, since the parsed words no longer hold them.
  return [words, ...Array.from(reply.matchAll(LINKED), ([, address]) => address)].join(' ');
}

/** Typed text is searched as it is, replies as rendered. */
const readLine = (text: string, isTyped: boolean): string =>
  oneLine(isTyped ? replaceBlocks(text, isProductTag) : replyWords(text)).normalize('NFC');

type Written = {
  id: string;
  at: string;
  text: string;
  isTyped: boolean;
  isOwn: boolean;
  sender: { role: string; name: string };
};

type Asked = { phrase: string; words: readonly string[] };

/**
 * Returns one hit or an empty list, for use with flatMap. `needed` holds the words this message
 * must contain; `words` may include others, which are marked when they occur.
 */
function findIn({ text, ...message }: Written, { phrase, words }: Asked, needed: readonly string[]) {
  const line = readLine(text, message.isTyped);
  // Positions found in this form are used to cut `line`, so both must have the same length.
  const searched = searchForm(line);
  if (!needed.every((word) => searched.includes(word))) return [];
  // With the whole phrase present only the phrase is marked. Otherwise the words keep their order,
  // longest first, and the excerpt is built around the first of them.
  const held = searched.includes(phrase) ? [phrase] : words.filter((word) => searched.includes(word));
  const [main = phrase] = held;
  const at = searched.indexOf(main);
  const pattern = new RegExp(held.map(escapeRegExp).join('|'), 'g');
  // With the main hit at 100 the search for an earlier one begins at 60. If it finds one at 70,
  // the excerpt should begin near 40, and a blank at 36 moves the start to 37. The start is never
  // more than 110 characters before the main hit, so that hit begins within the 120 shown.
  const near = Math.max(0, at - NEARBY);
  const before = Math.max(0, near + searched.slice(near).search(pattern) - EXCERPT_BEFORE);
  const start = Math.max(line.lastIndexOf(' ', before) + 1, before - NEARBY);
  const excerpt = line.slice(start, start + EXCERPT_LENGTH);
  // The ranges come from a new search in the excerpt, so they count from its start. A hit that the
  // end of the excerpt cuts through gets no range.
  return {
    message_id: message.id,
    match_time: message.at,
    is_user_message: message.isOwn,
    sender: message.sender,
    snippet: excerpt,
    excerpt,
    ranges: Array.from(searchForm(excerpt).matchAll(pattern), ({ index, 0: { length } }) => [
      index,
      index + length,
    ]),
    // The client highlights the first one.
    terms: held,
  };
}

/**
 * `messages` is a function, so texts are read only for the chats that remain after filtering. Each
 * call builds a new array, which the caller may reverse in place.
 */
function chatsOf(state: State, account: Account) {
  const nameOf = (id: string) => personRecord(state, id).name;
  const byPerson = (id: string) => ({
    isTyped: true,
    isOwn: id === account.id,
    sender: { role: id === account.id ? 'user' : 'friend', name: nameOf(id) },
  });
  const chats = state.chats.conversations
    .filter((one) => roleIn(one, account.id) && one.incognitoAliveAt === undefined)
    .map((one) => ({
      id: one.id,
      kind: one.kind as string,
      title: one.title,
      created_at: one.createdAt,
      last_activity_time: one.lastAt,
      context_kind: one.routine ? 'routine_run' : (one.context?.kind ?? null),
      messages: () =>
        readableMessages(one, account.id).map(({ id, timestamp, content, is_user, metadata }): Written => {
          // A user's message without a sender is taken to be the owner's.
          const sender = isRecord(metadata.sender) ? metadata.sender : {};
          const author = is_user
            ? byPerson(textOf(sender.user_id) || one.ownerId)
            : { isTyped: false, isOwn: false, sender: { role: 'assistant', name: textOf(sender.name) } };
          return { id, at: timestamp, text: textOfContent(content), ...author };
        }),
    }));
  const rooms = state.rooms.rooms.flatMap((room) => {
    const view = room.views.find((one) => one.accountId === account.id);
    const last = room.messages.at(-1);
    // Without a view the account has no part in the room, and without a message there is no time
    // to sort by.
    if (!view || !last) return [];
    return {
      id: room.id,
      kind: 'room',
      title: nameOf(friendIn(room, account.id)),
      created_at: room.messages[0]?.at ?? last.at,
      last_activity_time: last.at,
      context_kind: null,
      messages: () =>
        visibleMessages(room, view).map(
          ({ id, at, content, senderId }): Written => ({ id, at, text: content, ...byPerson(senderId) }),
        ),
    };
  });
  return [...chats, ...rooms];
}

/**
 * One row for each matching message, and for titles that match alone. Exact phrases come first, then the most
 * active chats.
 */
export function searchChats(
  state: State,
  account: Account,
  { query: phrase, only }: { query: string; only: string | undefined },
) {
  // An empty phrase is contained in every text and would match everything.
  if (!phrase) return [];
  // Within one chat only the whole phrase counts. Otherwise the longest word comes first, as it is the most
  // specific.
  const words = only ? [phrase] : phrase.split(' ').sort((a, b) => b.length - a.length);
  // 0 for a hit with the whole phrase, 1 for single words or no hit, so that sorting upwards puts
  // phrases first.
  const isLoose = (hit?: { terms: readonly string[] }) => Number(hit?.terms[0] !== phrase);
  return chatsOf(state, account)
    .filter(({ id }) => !only || id === only)
    .sort((a, b) => b.last_activity_time.localeCompare(a.last_activity_time))
    .map(({ messages, ...chat }) => {
      const title = searchForm(chat.title);
      // Words in the title need not occur in the message. For "letter cold" and the title "Letter
      // about the rent" a message needs only "cold". If the title has them all, a message must
      // contain them all by itself to count.
      const missing = words.filter((word) => !title.includes(word));
      const found = messages()
        .reverse()
        .flatMap((message) => findIn(message, { phrase, words }, missing.length ? missing : words))
        .sort((a, b) => isLoose(a) - isLoose(b));
      // A title that matches alone gives one row without an excerpt.
      const rows = found.length || missing.length ? found : [{}];
      // Sorting is stable, so chats of equal order stay in order of activity. The number of hits
      // is taken from all rows, even when only five are returned.
      return { chat, rows, order: title.includes(phrase) ? 0 : isLoose(found[0]) };
    })
    .sort((a, b) => a.order - b.order)
    .flatMap(({ chat, rows }) =>
      (only ? rows : rows.slice(0, MOST_OF_ONE)).map((hit) => ({
        ...chat,
        ...hit,
        conversation_hits: rows.length,
      })),
    );
}
