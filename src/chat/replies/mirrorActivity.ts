import type { OpenChat } from '@/chat/openChat';
import { joinRun, noteInCloud } from '@/chat/state/run';
import type { ChatActivity } from '@/conversations/activity/activityStore';
import { hasOpenReader } from '@/conversations/activity/detailedStreams';
import { isLocalInFlightSend } from '@/conversations/activity/localSends';
import { isActivityPartialBehind } from '@/conversations/activity/turnMarks';
import { shouldMirrorAccountPartial } from '@/conversations/transcript/transcriptMerge';
import { botSender } from './botTurns';
import { showRunningReply } from './joinReply';

/** Whether a reply is only known from the account's event stream. */
export const isMirrored = (chat: OpenChat): boolean => {
  const conversationId = chat.conversationId.get();
  const isRead =
    hasOpenReader(conversationId) ||
    isActivityPartialBehind(conversationId) ||
    isLocalInFlightSend(conversationId);
  return shouldMirrorAccountPartial(isRead, chat.run.get().stopped !== null);
};

/** Shows a reply from the account's event stream, until its own stream can be read. */
export function mirrorActivity(chat: OpenChat, activity: ChatActivity) {
  const { assistantMessageId, metadata, rootUserMessageId, lastUserMessage, sessionId, startedAt } = activity;
  if (activity.runLocation === 'cloud') noteInCloud(chat, true);
  const bot = metadata?.sender ? { sender: botSender(metadata.sender), ended: false } : null;
  // Several bots may reply at once: the row is known only with the reply's id.
  if (bot && !assistantMessageId) return joinRun(chat, null, bot);
  const root = rootUserMessageId || lastUserMessage?.id;
  const { reply } = activity;
  showRunningReply(chat, { reply, root, savedId: assistantMessageId, sessionId, metadata, startedAt }, bot);
}
