/*
 * Reads the messages of a chat in pages and sends feedback, branches and context resets. A page
 * can arrive in two forms, a bare list or an object with `messages` and `hasMore`, so its reader
 * is made anew for each request and knows which page was asked for.
 */
import { path, withFormQuery } from '@/api/request/callPaths';
import { type CallOptions, get, post } from '@/api/request/calls';
import { type HistoryMessage, historyPage, sliceChronologicalPage } from '@/cache/messages/historyPages';
import { isRecord } from '@/lib/isRecord';
import { anything, id, list, nameText, nothing, record, text } from '@/lib/readers';

const PAGE_TIMEOUT_MS = 20_000;
const BRANCH_TIMEOUT_MS = 60_000;

/** Oldest first. */
type MessagesPage = { messages: readonly HistoryMessage[]; hasMore: boolean };

// Fields are checked where they are displayed, so that one invalid field doesn't hide the message.
const isMessage = (value: unknown): value is HistoryMessage => isRecord(value);
const messages = list((value) => (isMessage(value) ? value : undefined));

/** Some servers ignore the page number and return the whole history. */
const messagesPage =
  (page: number, limit: number) =>
  (answer: unknown): MessagesPage | undefined => {
    // Tried first, as only a bare list is cut to the page here. An empty list also counts as one,
    // since an empty array is truthy.
    const history = messages(answer);
    if (history) {
      const { values, hasMore } = sliceChronologicalPage(history, page, limit);
      return { messages: values, hasMore };
    }
    // An object is taken as the finished page, and unreadable `messages` in it give an empty one.
    // Any other answer is undefined, which marks it as unreadable.
    return isRecord(answer)
      ? { messages: messages(answer.messages) ?? [], hasMore: Boolean(answer.hasMore) }
      : undefined;
  };

const messageDetails = record({}, { tool_results: anything, thinking_summary: text });

export type MessageFeedback = { message_id: string; rating: 'up' | 'down' | null };

export const messageCalls = {
  /** Page 1 holds the newest messages. */
  getMessagesPage: (conversationId: string, pageNumber?: number, size?: number) => {
    // The query and the reader must use the same normalized numbers; otherwise a whole history
    // would be cut at other places than the server's own pages.
    const { page, limit } = historyPage(pageNumber, size);
    // For later pages `latest` is undefined, not false.
    const query = { page, limit, latest: page === 1 || undefined };
    return get(
      withFormQuery(path`/conversations/${conversationId}/messages`, query),
      messagesPage(page, limit),
      {
        timeoutMs: PAGE_TIMEOUT_MS,
      },
    );
  },
  getMessageDetails: (conversationId: string, messageId: string) =>
    get(path`/conversations/${conversationId}/messages/${messageId}/details`, messageDetails, {
      timeoutMs: PAGE_TIMEOUT_MS,
    }),
  setMessageFeedback: (conversationId: string, feedback: MessageFeedback, opts?: CallOptions) =>
    post(
      path`/conversations/${conversationId}/messages/feedback`,
      { client: 'app', ...feedback },
      nothing,
      opts,
    ),
  branchConversation: (conversationId: string, messageId: string, language?: string) =>
    post(
      path`/conversations/${conversationId}/branch`,
      { message_id: messageId, language: language || undefined },
      record({ id }, { title: nameText }),
      { timeoutMs: BRANCH_TIMEOUT_MS },
    ),
  clearAssistantContext: (conversationId: string) =>
    post(path`/conversations/${conversationId}/clear`, undefined, anything),
};
