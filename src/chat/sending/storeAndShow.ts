import { persistOutboxFiles } from '@/cache/outbox/outboxFiles';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { clearDraft } from '@/chat/draft/draft';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox, isIncognito } from '@/chat/outbox/chatOutbox';
import { reportQueueSaveFailed } from '@/chat/outbox/outboxCallbacks';
import { showOldReply } from '@/chat/replies/replyState';
import { stopFocus } from '@/chat/scrolling/focusMessage';
import { PIN_TOP_MARGIN } from '@/chat/scrolling/pinGeometry';
import { keyboardHeightNow, pinRow, scrollToBottom } from '@/chat/scrolling/rowPin';
import { stillShown } from '@/chat/state/chatIdentity';
import { setUsed } from '@/chat/state/conversationState';
import { changeRows } from '@/chat/state/rowChanges';
import { beginRun, isLive } from '@/chat/state/run';
import { recordRecentConnector, recordRecentSkill } from '@/composer/at-menu/recentPicks';
import { keepDraftFilesUntil } from '@/composer/drafts/composerDrafts';
import { recordConversationUserMessage, registerLocalUserMessage } from '@/conversations/activity/localSends';
import { nextId } from '@/conversations/transcript/localIds';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import { visibleText } from './messageParts';
import { pendingReplyRow, userRowOf } from './optimisticRows';
import type { SentMessage } from './sentMessage';
import { showInThreads } from './threadOfMessage';

/** Where a message comes from. If no flag is set, a button has sent it. */
export type Origin = { fromQueue?: boolean; fromComposer?: boolean; continueReply?: boolean };

async function store(chat: OpenChat, message: OutboxRow): Promise<boolean> {
  const outbox = chatOutbox(chat);
  try {
    const files = isIncognito(chat) ? message.files : await persistOutboxFiles(message.id, message.files);
    await outbox.update((rows) => [...rows, { ...message, files }]);
    return true;
  } catch {
    reportQueueSaveFailed(chat);
    return false;
  }
}

/** Puts a message into the outbox and the transcript, before it is sent. */
export function storeAndShow(chat: OpenChat, message: OutboxRow, origin: Origin): SentMessage {
  const { fromQueue = false, fromComposer = false, continueReply = false } = origin;
  const conversationId = chat.conversationId.get();
  const wasLive = isLive(chat);
  const user = userRowOf(message, continueReply);
  // Every screen that shows the chat gives the reply to a queued message the same id.
  const reply = pendingReplyRow(message.id, fromQueue ? `${message.id}:assistant` : nextId('a'));
  const isFirst = chat.chatRows.get().length === 0;
  // A queued message is already in the outbox. One that only makes a reply continue never gets there, because it
  // has no text to keep.
  const needsStoring = !fromQueue && !continueReply;
  const isInOutbox = fromQueue;
  const stored = needsStoring ? store(chat, message) : Promise.resolve(isInOutbox);

  setUsed(chat, true);
  showInThreads(chat, visibleText(message), String(user.at));
  void impactAsync(ImpactFeedbackStyle.Light);
  registerLocalUserMessage(conversationId, message.id);
  recordSent(conversationId, message, continueReply);
  changeRows(chat, (rows) => {
    const others = rows.filter(({ id }) => id !== user.id && id !== reply.id);
    return wasLive ? [...others, user] : [...others, user, reply];
  });
  if (fromComposer) {
    for (const { id } of message.mentionChips) recordRecentConnector(chat.user.id, id);
    if (message.skill) recordRecentSkill(chat.user.id, message.skill);
    keepDraftFilesUntil(stored);
    clearDraft(chat);
  }
  // A running search for an old message would scroll away from the new one.
  if (!fromQueue) stopFocus(chat);
  // A question that is asked again keeps its earlier answer until the new one begins.
  if (message.oldReply) showOldReply(chat, reply.id, message.oldReply);
  if (!wasLive) beginRun(chat, reply.id);
  if (fromQueue) {
    // A message that waited for its turn moves to the top, even if the reader has scrolled up.
    if (!wasLive && (message.afterTurn || !chat.detached.get())) pinRow(chat, user.id);
  } else {
    if (wasLive || continueReply) scrollToBottom(chat);
    else pinRow(chat, user.id, PIN_TOP_MARGIN, keyboardHeightNow());
    keyboard.hideOnPhones();
  }
  return {
    message,
    conversationId,
    outbox: chatOutbox(chat),
    stored,
    replyRowId: reply.id,
    fromQueue,
    continueReply,
    wasLive,
    isFirst,
    isShown: stillShown(chat),
  };
}

/** Notes what was sent, so that all screens of the chat show it before the server has saved it. */
export function recordSent(
  conversationId: string,
  message: OutboxRow,
  continueReply: boolean,
  blocks: readonly object[] = [],
) {
  const { id, mentions, skill, scenario, metadata, at, text } = userRowOf(message, continueReply);
  recordConversationUserMessage(conversationId, {
    id,
    additional_kwargs: { mentions, skill, ...(scenario && { scenario }), ...metadata },
    content: blocks.length ? [text, ...blocks] : text,
    timestamp: at,
  });
}
