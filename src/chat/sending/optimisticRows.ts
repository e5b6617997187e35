import type { OutboxRow } from '@/cache/outbox/outboxStore';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { nextId } from '@/conversations/transcript/localIds';

/** The rows that a sent message shows at once: what the user wrote, and a reply that is still to come. */
export function optimisticRows(text: string, { id, scenario, skill, mentionChips }: OutboxRow) {
  const at = new Date().toISOString();
  const user: ChatRow = {
    id,
    role: 'user',
    text,
    at,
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
  const reply: ChatRow = {
    id: nextId('a'),
    role: 'assistant',
    text: '',
    at,
    metadata: { turn_root_client_message_id: id },
    pending: true,
    thinkingRunning: true,
  };
  return { user, reply };
}
