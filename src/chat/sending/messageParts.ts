import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { chosenComputer } from '@/chat/model-and-computer/runPlace';
import type { OpenChat } from '@/chat/openChat';
import { appRefMarkup } from '@/chat/requests/appReference';
import { improveDraft } from '@/chat/requests/improveDraft';
import type { PickedFile } from '@/composer/attachments/pickedFile';
import { emptyDraft, partsOf } from '@/composer/drafts/draft';
import { getUiLanguage } from '@/i18n/translation';
import { withReplyQuote } from '@/render/markup/messageMarkup';

export type SendOptions = {
  /** Under which the message goes out, for who follows it. */
  id?: string;
  /** Instead of what stands in the composer, which keeps it. */
  text?: string;
  files?: readonly PickedFile[];
  /** Lets a reply that was stopped go on. */
  continueReply?: boolean;
};

/** Only a send that contains the draft may clear it. */
export const isOfComposer = ({ text }: SendOptions) => text === undefined;

/** The message of a send, as it waits until the server has it. */
export function messageOf(chat: OpenChat, options: SendOptions): OutboxRow {
  const draft = isOfComposer(options) ? chat.draft.get() : emptyDraft();
  const { text = draft.text, files = draft.files } = options;
  return {
    ...partsOf(draft),
    id: options.id ?? draft.id,
    status: 'sending',
    text: text.trim(),
    files,
    // Those of a message that came back are shown only: bots are called where they are at home.
    mentionBots: [],
    localDevice: chosenComputer(chat),
    selection: chat.selection.get(),
  };
}

/** What a message about an app says when nothing was typed. */
const improveRequest = (title: string) => improveDraft(title, getUiLanguage()).replace(/[:：]\s*$/, '');

/** The user's own words, or what they stand for. */
export const saidText = ({ text, pendingApp }: OutboxRow): string =>
  text || (pendingApp ? improveRequest(pendingApp.title) : '');

/** What the user says, with the app that it is about. */
export const bodyText = (message: OutboxRow): string =>
  message.pendingApp ? `${saidText(message)}\n${appRefMarkup(message.pendingApp)}` : message.text;

/** The text as the server gets it. */
export const outgoingText = (message: OutboxRow): string =>
  withReplyQuote(message.replyTo, bodyText(message));

/** The message as the request for its reply carries it. */
export const turnOf = (message: OutboxRow, conversationId: string, blocks = message.blocks ?? []) => ({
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
