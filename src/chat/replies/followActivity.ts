import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { settleAssistantBubble } from '@/chat/state/replyRows';
import { changeRows } from '@/chat/state/rowChanges';
import { endRun, isLive, onLiveChange } from '@/chat/state/run';
import { activityOf, type ChatActivity, subscribeChatActivity } from '@/conversations/activity/activityStore';
import { isLocalInFlightSend } from '@/conversations/activity/localSends';
import { settleConversationActivity } from '@/conversations/activity/replyEnds';
import { sameLifecycle } from '@/conversations/activity/useChatActivity';
import { nextFrame } from '@/lib/nextFrame';
import { activityHasPersistedReply } from './activityHasPersistedReply';
import { isMirrored, mirrorActivity } from './mirrorActivity';
import { resumeLiveReply } from './resumeLiveReply';

/** Ends a reply that was known only from the account's event stream. */
function endMirrored(chat: OpenChat) {
  endRun(chat);
  changeRows(chat, (rows) => {
    const settled = rows.map(settleAssistantBubble);
    return settled.some((row, index) => row !== rows[index]) ? settled : rows;
  });
}

/** Whether this is the reply that was stopped on this device, and not one to a later message. */
function isOfStoppedTurn(chat: OpenChat, { lastUserMessage }: ChatActivity): boolean {
  const { stopped } = chat.run.get();
  return (
    stopped !== null && (!lastUserMessage || !stopped.messageId || lastUserMessage.id === stopped.messageId)
  );
}

/** Returns false while this screen requests a reply itself, which has a stream of its own. */
function applyActivity(chat: OpenChat, activity: ChatActivity): boolean {
  const { isStreaming, phase, conversationId } = activity;
  const isRequestedHere =
    chat.run.get().reading !== null ||
    chat.startingSend.get() ||
    chat.regenerating.get() ||
    isLocalInFlightSend(conversationId);
  if (isRequestedHere) return false;
  if (isStreaming) showActivity(chat, activity);
  else if (isLive(chat) && phase !== 'offline') endMirrored(chat);
  return true;
}

function showActivity(chat: OpenChat, activity: ChatActivity) {
  if (activityHasPersistedReply(chat.chatRows.get(), activity)) {
    settleConversationActivity(activity.conversationId);
    return endRun(chat);
  }
  if (isOfStoppedTurn(chat, activity)) return;
  if (isMirrored(chat)) mirrorActivity(chat, activity);
  if (activity.phase === 'streaming') resumeLiveReply(chat, { force: true });
}

/** Shows replies that were requested elsewhere, of which the account's event stream tells. */
export function followActivity(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const conversationId = chat.conversationId.get();
  /** What this screen shows. Stays behind while the screen requests a reply itself, and catches up afterwards. */
  let applied: ChatActivity | undefined;
  let isScheduled = false;
  let hasLeft = false;
  let cancelFrame: (() => void) | null = null;

  const mirror = () => {
    cancelFrame = null;
    const activity = activityOf(conversationId);
    if (activity?.isStreaming && isMirrored(chat)) mirrorActivity(chat, activity);
  };
  const update = () => {
    isScheduled = false;
    const activity = activityOf(conversationId);
    if (hasLeft || !activity) return;
    // The next reply may have begun before the end of the last one was noticed.
    const isNewReply = activity.isStreaming && !isLive(chat);
    const isUnchanged = !isNewReply && sameLifecycle(applied, activity);
    if (isUnchanged || applyActivity(chat, activity)) applied = activity;
    if (activity.isStreaming && !cancelFrame && isMirrored(chat)) cancelFrame = nextFrame(mirror);
  };
  const updateSoon = () => {
    if (isScheduled || (activityOf(conversationId) === applied && isLive(chat))) return;
    isScheduled = true;
    queueMicrotask(update);
  };
  update();
  const values = [chat.startingSend, chat.regenerating];
  const stops = [
    subscribeChatActivity(updateSoon),
    onLiveChange(chat, updateSoon),
    ...values.map((value) => value.subscribe(updateSoon)),
  ];
  return () => {
    hasLeft = true;
    for (const stop of stops) stop();
    cancelFrame?.();
  };
}
