/*
 * Turns a row of the transcript back into an outbox message. The content is taken apart in two
 * steps, first the reply quote and then the app reference, and the remaining text goes through
 * messageOf. The parts found in the row are then laid over that result.
 */
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { textAndApp } from '@/chat/requests/appReference';
import { chipsOf, mentionedBots } from '@/chat/state/messageChips';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { getUiLanguage } from '@/i18n/translation';
import { splitReplyMsg } from '@/render/markup/replyQuote';
import { messageOf } from './messageParts';

type ServerVersion = { content: string; blocks: readonly AttachmentBlock[] };

/** Makes a message that can be sent again from its row, or from what the server has returned for it. */
export function messageOfRow(
  chat: OpenChat,
  row: ChatRow,
  { content = row.text ?? '', blocks = row.attachments ?? [] }: Partial<ServerVersion> = {},
): OutboxRow {
  // Quote and app reference must leave the text, because outgoingText adds both again from replyTo
  // and pendingApp.
  const { quote, body } = splitReplyMsg(content);
  const { text, pendingApp } = textAndApp(body);
  const chips = chipsOf(row, getUiLanguage());
  const skill = chips.find((chip) => chip.kind === 'skill');
  // Passing a text keeps the current draft out. The id therefore comes from emptyDraft, not from
  // the row, and the fields below replace those of messageOf.
  return {
    ...messageOf(chat, { text }),
    blocks,
    replyTo: quote,
    pendingApp,
    scenario: row.scenario ?? null,
    skill: skill?.id ? { id: skill.id, name: skill.name, icon: skill.icon } : null,
    mentionChips: chips.flatMap((chip) =>
      chip.kind === 'connector' && chip.id
        ? {
            id: chip.id,
            name: chip.name,
            color: typeof chip.brand.color === 'string' ? chip.brand.color : undefined,
            mono: chip.brand.mono ?? undefined,
            logo: chip.brand.logo,
          }
        : [],
    ),
    mentionBots: mentionedBots(row),
  };
}
