import type { OpenChat } from '@/chat/openChat';
import { joinRun, setUsesCloudFallback } from '@/chat/state/run';
import type { ChatActivity } from '@/conversations/activity/activityStore';
import { hasOpenReader } from '@/conversations/activity/detailedStreams';
import { isLocalInFlightSend } from '@/conversations/activity/localSends';
import { isActivityPartialBehind } from '@/conversations/activity/turnMarks';
import { shouldMirrorAccountPartial } from '@/conversations/transcript/transcriptMerge';
import { botSender } from './botTurns';
import { showRunningReply } from './joinReply';

/**
 * True while a reply is known only from the account's event stream, which reports less than the reply's own
 * stream.
 */
export const isMirrored = (chat: OpenChat): boolean => {
  const conversationId = chat.conversationId.get();
  // The reply's own stream, or a message that is just being sent, tells more than the account's stream.
  const hasBetterSource =
    hasOpenReader(conversationId) ||
    isActivityPartialBehind(conversationId) ||
    isLocalInFlightSend(conversationId);
  return shouldMirrorAccountPartial(hasBetterSource, chat.run.get().stopped !== null);
};

/** Shows a reply as the account's event stream reports it. */
export function mirrorActivity(chat: OpenChat, activity: ChatActivity) {
  const { assistantMessageId, metadata, rootUserMessageId, lastUserMessage, sessionId, startedAt } = activity;
  // Only reported if the chosen computer was offline.
  if (activity.runLocation === 'cloud') setUsesCloudFallback(chat, true);
  const bot = metadata?.sender ? { sender: botSender(metadata.sender), ended: false } : null;
  // Several bots may reply at once, so the row can't be found before the reply has an id.
  if (bot && !assistantMessageId) return joinRun(chat, null, bot);
  const root = rootUserMessageId || lastUserMessage?.id;
  showRunningReply(
    chat,
    { content: activity.reply, root, savedId: assistantMessageId, sessionId, metadata, startedAt },
    bot,
  );
}
