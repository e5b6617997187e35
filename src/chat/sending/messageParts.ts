import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { appRefMarkup } from '@/chat/requests/appReference';
import { improveDraft } from '@/chat/requests/improveDraft';
import { chosenComputer } from '@/chat/state/chosenComputer';
import { emptyDraft, partsOf } from '@/composer/drafts/draft';
import type { PickedFile } from '@/files/pickedFile';
import { getUiLanguage } from '@/i18n/translation';
import { withoutHidden } from '@/lib/hiddenCharacters';
import { withReplyQuote } from '@/render/markup/messageMarkup';

export type SendOptions = {
  id?: string;
  text?: string;
  files?: readonly PickedFile[];
  continueReply?: boolean;
};

/** Whether the draft is sent, which is then cleared. */
export const isOfComposer = ({ text }: SendOptions) => text === undefined;

export function messageOf(chat: OpenChat, options: SendOptions): OutboxRow {
  const draft = isOfComposer(options) ? chat.draft.get() : emptyDraft();
  const { text = draft.text, files = draft.files } = options;
  return {
    ...partsOf(draft),
    id: options.id ?? draft.id,
    status: 'sending',
    text: text.trim(),
    files,
    // The draft may show bots of a message that came back, but bots are addressed only in their own chats.
    mentionBots: [],
    localDevice: chosenComputer(chat),
    selection: chat.selection.get(),
  };
}

const improveRequest = (title: string) => improveDraft(title, getUiLanguage()).replace(/[:：]\s*$/, '');

export const saidText = ({ text, pendingApp }: OutboxRow): string =>
  text || (pendingApp ? improveRequest(pendingApp.title) : '');

export const bodyText = (message: OutboxRow): string =>
  message.pendingApp ? `${saidText(message)}\n${appRefMarkup(message.pendingApp)}` : message.text;

/** The text as sent to the server. A pasted text may hide words that its sender can't see. */
export const outgoingText = (message: OutboxRow): string =>
  withoutHidden(withReplyQuote(message.replyTo, bodyText(message)));

export const runRequestOf = (message: OutboxRow, conversationId: string, blocks = message.blocks ?? []) => ({
  conversationId,
  message: outgoingText(message),
  messageContent: blocks,
  clientMsgId: message.id,
  selection: message.selection,
  scenarioIntent: message.scenario ?? undefined,
  skillId: message.skill?.id,
  mentionConnectors: message.mentionChips.map(({ id }) => id),
  mentionBots: message.mentionBots.map(({ id }) => id),
  localDevice: message.localDevice?.device_id,
});
