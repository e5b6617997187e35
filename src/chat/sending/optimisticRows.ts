import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { pickedFilePreviewBlocks } from '@/chat/draft/previewBlocks';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { memoize } from '@/lib/memoize';
import { outgoingText } from './messageParts';

/** How a message looks in the transcript before the server has saved it. */
export function userRowOf(message: OutboxRow, continueReply = false): ChatRow {
  const { id, files, scenario, skill, mentionChips, mentionBots } = message;
  const attachments = [...(message.blocks ?? []), ...pickedFilePreviewBlocks(files)];
  const metadata = {
    ...(mentionBots.length > 0 && { mention_bots: mentionBots.map((bot) => bot.id) }),
    ...(continueReply && { continue_reply: true as const }),
  };
  return {
    id,
    role: 'user',
    text: outgoingText(message),
    at: new Date().toISOString(),
    ...(attachments.length > 0 && { attachments }),
    ...(Object.keys(metadata).length > 0 && { metadata }),
    ...(scenario && { scenario }),
    ...(skill && { skill: { id: skill.id, name_zh: skill.name, name_en: skill.name, icon: skill.icon } }),
    ...(mentionChips.length > 0 && {
      mentions: mentionChips.map(({ name, ...chip }) => ({
        ...chip,
        name_zh: name,
        name_tw: name,
        name_en: name,
      })),
    }),
  };
}

/** The row of a reply that has no text yet. */
export const pendingReplyRow = (messageId: string, id: string): ChatRow => ({
  id,
  role: 'assistant',
  text: '',
  at: new Date().toISOString(),
  metadata: { turn_root_client_message_id: messageId },
  pending: true,
  thinkingRunning: true,
});

/** How a message looks that waits for the end of the running reply. */
export const queuedRowOf = memoize(
  (message: OutboxRow): ChatRow => ({
    ...userRowOf(message),
    steerWaiting: true,
  }),
);
