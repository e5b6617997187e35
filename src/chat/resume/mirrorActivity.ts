import type { OpenChat } from '@/chat/openChat';
import { botSender } from '@/chat/reply/botTurns';
import type { ChatActivity } from '@/conversations/activity/activityStore';
import { isLocalInFlightSend } from '@/conversations/activity/localSends';
import { isActivityPartialBehind } from '@/conversations/activity/turnMarks';
import { shouldMirrorAccountPartial } from '@/conversations/transcript/transcriptMerge';
import { hasOpenReader } from '@/conversations/turns/detailedStreams';
import { showRunningReply } from './joinReply';

/** The account's feed tells of the reply, and nothing else does. */
export const isMirrored = (chat: OpenChat): boolean => {
  const conversationId = chat.conversationId.get();
  const isRead =
    hasOpenReader(conversationId) ||
    isActivityPartialBehind(conversationId) ||
    isLocalInFlightSend(conversationId);
  return shouldMirrorAccountPartial(isRead, chat.stopped);
};

/** Shows a reply that runs elsewhere, until a stream of its own can be read. */
export function mirrorActivity(chat: OpenChat, activity: ChatActivity) {
  const { assistantMessageId, metadata, rootUserMessageId, lastUserMessage, sessionId, startedAt } = activity;
  if (activity.runLocation === 'cloud') chat.cloudFallback.set(true);
  if (metadata?.sender) {
    const bot = botSender(metadata.sender);
    chat.replyingBot.set(bot ? { id: bot.bot_id, name: bot.name, color: bot.color } : null);
    // Several bots may write at once: the place of a reply is known with its id.
    if (!assistantMessageId) return;
  }
  showRunningReply(chat, {
    reply: activity.reply,
    root: rootUserMessageId || lastUserMessage?.id,
    savedId: assistantMessageId,
    sessionId,
    metadata,
    startedAt,
  });
}
