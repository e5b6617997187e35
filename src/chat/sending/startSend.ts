import { requestAiDataConsent } from '@/api/gates/gateRequesters';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { setLive } from '@/chat/live/liveReplyState';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/opening/chatIdentity';
import { PIN_TOP_MARGIN } from '@/chat/scrolling/pinGeometry';
import { keyboardHeightNow, pinRow, scrollToBottom } from '@/chat/scrolling/rowPin';
import { changeRows } from '@/chat/transcript/rowChanges';
import { keepDraftFilesUntil } from '@/composer/input/composerDrafts';
import { recordConversationUserMessage, registerLocalUserMessage } from '@/conversations/activity/localSends';
import { nextId } from '@/conversations/transcript/localIds';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/haptics';
import { clearComposer } from './composerParts';
import { replyRowTo, userRowOf } from './optimisticRows';
import { chatOutbox } from './queue/chatOutbox';
import { reportQueueSaveFailed } from './queue/outboxCallbacks';
import type { Sent } from './sent';

type Origin = { isQueued?: boolean; isOfComposer?: boolean; continueReply?: boolean };

/** Puts the message where it survives the app. A retry takes the place of its earlier try. */
async function store(chat: OpenChat, message: OutboxRow): Promise<boolean> {
  try {
    await chatOutbox(chat).update((rows) => [...rows.filter(({ id }) => id !== message.id), message]);
    return true;
  } catch {
    reportQueueSaveFailed(chat);
    return false;
  }
}

/** Shows a message at once, with the reply that it asks for. Nobody waits for the network here. */
function show(chat: OpenChat, message: OutboxRow, origin: Origin): Sent {
  const { isQueued = false, isOfComposer = false, continueReply = false } = origin;
  const conversationId = chat.conversationId.get();
  const wasLive = chat.liveReply.get();
  const user = userRowOf(message, continueReply);
  const reply = replyRowTo(message.id, isQueued ? `${message.id}:assistant` : nextId('a'));
  const isFirst = chat.chatRows.get().length === 0;
  const stored = isQueued ? Promise.resolve(true) : store(chat, message);

  chat.chatUsedRef = true;
  void impactAsync(ImpactFeedbackStyle.Light);
  registerLocalUserMessage(conversationId, message.id);
  recordSent(conversationId, message, continueReply);
  changeRows(chat, (rows) => {
    const others = rows.filter(({ id }) => id !== user.id && id !== reply.id);
    return wasLive ? [...others, user] : [...others, user, reply];
  });
  if (isOfComposer) {
    keepDraftFilesUntil(stored);
    clearComposer(chat);
  }
  if (!wasLive) {
    chat.liveRowIdRef = reply.id;
    setLive(chat, true);
  }
  if (!isQueued && !wasLive && !continueReply) pinRow(chat, user.id, PIN_TOP_MARGIN, keyboardHeightNow());
  else if (!isQueued || !chat.detached.get()) scrollToBottom(chat);
  return {
    message,
    conversationId,
    outbox: chatOutbox(chat),
    stored,
    replyRowId: reply.id,
    isQueued,
    continueReply,
    wasLive,
    isFirst,
    isShown: stillShown(chat),
  };
}

/** Lets the rest of the app know of the message: lists, and other views of the chat. */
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

/**
 * One message at a time, and none that the user has not agreed to. `take` gives the message once all that is
 * settled: people go on typing while they are asked.
 */
export async function startSend(
  chat: OpenChat,
  take: () => Promise<OutboxRow | null> | OutboxRow | null,
  origin: Origin,
): Promise<Sent | 'busy' | 'refused'> {
  if (chat.startingSend.get() || chat.regenerating.get()) return 'busy';
  chat.startingSend.set(true);
  const isShown = stillShown(chat);
  try {
    if (!(await requestAiDataConsent()) || !isShown()) return 'refused';
    const message = await take();
    return message && isShown() ? show(chat, message, origin) : 'refused';
  } finally {
    chat.startingSend.set(false);
  }
}
