import type { ProjectChat } from '@/api/endpoints/work/projects';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { contentText } from '@/conversations/transcript/contentText';
import { cleanSearchText } from '@/render/plain-text/searchText';

export type ProjectChatState = {
  chat: ProjectChat;
  isReplying: boolean;
  unread: number;
  /** The chat with the main assistant, which can't be selected or deleted. */
  isAssistant: boolean;
};

/**
 * `threads` is updated sooner than the project, so its values take precedence. `streamingIds` are the chats with a
 * running reply on this device.
 */
export function projectChatRows(
  chats: readonly ProjectChat[],
  threads: readonly ThreadItem[],
  streamingIds: ReadonlySet<string>,
): ProjectChatState[] {
  const threadsById = new Map(
    threads
      .filter(({ kind }) => kind === 'chat' || kind === 'ai')
      .map((thread) => [String(thread.id), thread]),
  );
  const assistant = threads.find(({ kind }) => kind === 'ai');
  return chats.map((chat) => {
    const thread = threadsById.get(chat.id);
    const isReplyingElsewhere = thread
      ? Boolean(thread.is_streaming || thread.replying || thread.replying_bot)
      : chat.is_streaming === true;
    const isReplying = isReplyingElsewhere || streamingIds.has(chat.id);
    const unread = (thread ? thread.unread : chat.unread) ?? 0;
    return {
      chat,
      isReplying,
      unread: isReplying ? 0 : unread,
      isAssistant: chat.id === String(assistant?.id),
    };
  });
}

// The server cuts off long messages, sometimes in the middle of a link or file card: "See [the plan](/fil".
const CUT_LINK = /!?\[([^\][\n]*)\]\([^)\s]*$/;
const CUT_FILE_CARD = /<qelbuild>(?!.*<\/qelbuild>).*"resourceType":\s*"file".*$/s;
const TITLE = /"title":\s*"(?:[^"\\]|\\.)*"/;

/** A complete file card, of which the preview shows the title. */
const cardWithTitleOnly = (cutCard: string) =>
  `<qelbuild>{"resourceType":"file",${TITLE.exec(cutCard)?.[0] ?? '"title":""'}}</qelbuild>`;

export const lastMessageText = ({ last_msg }: ProjectChat): string =>
  cleanSearchText(contentText(last_msg).replace(CUT_LINK, '$1').replace(CUT_FILE_CARD, cardWithTitleOnly));
