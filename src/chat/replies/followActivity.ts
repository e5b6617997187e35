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

function endMirrored(chat: OpenChat) {
  endRun(chat);
  changeRows(chat, (rows) => {
    const settled = rows.map(settleAssistantBubble);
    return settled.some((row, place) => row !== rows[place]) ? settled : rows;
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
function takeStep(chat: OpenChat, activity: ChatActivity): boolean {
  const { isStreaming, phase, conversationId } = activity;
  const isOwn =
    chat.run.get().reading !== null ||
    chat.startingSend.get() ||
    chat.regenerating.get() ||
    isLocalInFlightSend(conversationId);
  if (isOwn) return false;
  if (isStreaming) showStep(chat, activity);
  else if (isLive(chat) && phase !== 'offline') endMirrored(chat);
  return true;
}

function showStep(chat: OpenChat, activity: ChatActivity) {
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
  let seen: ChatActivity | undefined;
  let isLooking = false;
  let hasLeft = false;
  let cancelFrame: (() => void) | null = null;

  const mirror = () => {
    cancelFrame = null;
    const activity = activityOf(conversationId);
    if (activity?.isStreaming && isMirrored(chat)) mirrorActivity(chat, activity);
  };
  const look = () => {
    isLooking = false;
    const activity = activityOf(conversationId);
    if (hasLeft || !activity) return;
    // The next reply may have begun before the end of the last one was noticed.
    const isUnseen = activity.isStreaming && !isLive(chat);
    const hasStepped = isUnseen || !sameLifecycle(seen, activity);
    if (!hasStepped || takeStep(chat, activity)) seen = activity;
    if (activity.isStreaming && !cancelFrame && isMirrored(chat)) cancelFrame = nextFrame(mirror);
  };
  const lookSoon = () => {
    if (isLooking || (activityOf(conversationId) === seen && isLive(chat))) return;
    isLooking = true;
    queueMicrotask(look);
  };
  look();
  const values = [chat.startingSend, chat.regenerating];
  const stops = [
    subscribeChatActivity(lookSoon),
    onLiveChange(chat, lookSoon),
    ...values.map((value) => value.subscribe(lookSoon)),
  ];
  return () => {
    hasLeft = true;
    for (const stop of stops) stop();
    cancelFrame?.();
  };
}
