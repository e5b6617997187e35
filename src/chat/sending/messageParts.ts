import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { appRefMarkup } from '@/chat/requests/appReference';
import { improveDraft } from '@/chat/requests/improveDraft';
import { chosenComputer } from '@/chat/state/chosenComputer';
import { emptyDraft, messagePartsOf } from '@/composer/drafts/draft';
import type { PickedFile } from '@/files/pickedFile';
import { getUiLanguage } from '@/i18n/translation';
import { withoutHidden } from '@/lib/hiddenCharacters';
import { withReplyQuote } from '@/render/markup/replyQuote';

export type SendOptions = {
  id?: string;
  /** Sent instead of the draft. */
  text?: string;
  files?: readonly PickedFile[];
  /** The message isn't shown: it only makes an interrupted reply continue. */
  continueReply?: boolean;
};

/** Whether the draft is sent, which is then cleared. */
export const sendsDraft = ({ text }: SendOptions) => text === undefined;

export function messageOf(chat: OpenChat, options: SendOptions): OutboxRow {
  const draft = sendsDraft(options) ? chat.draft.get() : emptyDraft();
  const { text = draft.text, files = draft.files } = options;
  return {
    ...messagePartsOf(draft),
    id: options.id ?? draft.id,
    status: 'sending',
    text: text.trim(),
    files,
    // Bots have chats of their own now. The draft may show some of an old message, but doesn't call them.
    mentionBots: [],
    localDevice: chosenComputer(chat),
    selection: chat.selection.get(),
  };
}

const improveRequest = (title: string) => improveDraft(title, getUiLanguage()).replace(/[:：]\s*$/, '');

/** A message that only refers to an app says "Improve" and the app's title. */
export const visibleText = ({ text, pendingApp }: OutboxRow): string =>
  text || (pendingApp ? improveRequest(pendingApp.title) : '');

/** The text with the markup that refers to an app. */
export const bodyText = (message: OutboxRow): string =>
  message.pendingApp ? `${visibleText(message)}\n${appRefMarkup(message.pendingApp)}` : message.text;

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
