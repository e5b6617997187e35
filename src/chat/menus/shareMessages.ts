/*
 * Builds the preview of a picture to share from the selected messages. `shareReply` starts from
 * one reply and fills the selection, or goes straight to the preview for a viewer; `shareSelected`
 * makes the preview from the selection as it stands. Both rely on `previewOfSelected`, which
 * depends on nothing but its arguments and the interface language.
 */
import type { OpenChat } from '@/chat/openChat';
import { otherWriter } from '@/chat/state/isOwnMessage';
import type { Rows } from '@/chat/state/rowChanges';
import { isShownRow } from '@/chat/transcript/displayItems';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { assistantName } from '@/i18n/productNames';
import { getUiLanguage, t } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { type ShareImageItem, shareAttachmentImages } from '@/render/share-image/shareItems';
import { replyQuestionIndex, shareSelectionIds } from '@/render/share-image/shareSelection';
import { cleanMsgText, textOfMessage } from './copyMessage';
import { selectedRowKey } from './selectedMessages';

export type SharePreview = {
  items: readonly ShareImageItem[];
  date: ChatRow['at'];
  /** Set when exactly one reply is among the messages: it can also be shared as a link. */
  replyId?: string;
};

const QUESTION_LINES = 6;

const imagesOf = ({ role, attachments }: ChatRow) =>
  role === 'user' ? shareAttachmentImages(attachments) : [];

/**
 * A message with just a picture can be shared, but a pending row can't, even if part of its text
 * is there.
 */
const shareableMsg = (row: ChatRow): boolean =>
  isShownRow(row) && !row.pending && (cleanMsgText(row) !== '' || imagesOf(row).length > 0);

/** Returns who wrote a message; undefined if it was the user. */
type OtherWriter = (row: ChatRow) => { name?: string | null } | undefined;

/**
 * An imported reply always names its source, even when it is shown alone, and its text is passed
 * on as it is.
 */
function replyItem(reply: ChatRow): ShareImageItem {
  if (!reply.importedHistory) return { text: textOfMessage(reply), markdown: true };
  return { sender: t('settings.storageKindImportedChat'), text: reply.text, markdown: true, imported: true };
}

function shareItemOf(row: ChatRow, writerOf: OtherWriter): ShareImageItem {
  const { role, text, metadata } = row;
  if (role === 'user') {
    const other = writerOf(row);
    // An empty name falls back to the word for the user, but `mine` depends on whether there is
    // another writer, not on the name.
    return { sender: other?.name || t('common.me'), text, mine: !other, images: imagesOf(row) };
  }
  const bot = metadata?.sender?.name;
  // The name is checked at run time because metadata may hold something else. `replyItem` is
  // spread last, so the sender of an imported reply replaces this one.
  return {
    sender: typeof bot === 'string' && bot ? bot : assistantName(getUiLanguage()),
    ...replyItem(row),
  };
}

/** A single reply is shown without its sender, and its question is shortened. */
function replyWithQuestion(reply: ChatRow, question: ChatRow | undefined, writerOf: OtherWriter) {
  const items = [replyItem(reply)];
  if (!question) return items;
  const other = writerOf(question);
  const questionItem = {
    text: question.text,
    mine: !other,
    clamp: QUESTION_LINES,
    images: imagesOf(question),
  };
  return [{ ...questionItem, ...(other && { sender: other.name ?? '' }) }, ...items];
}

/**
 * Returns null if nothing selected can be shared. Otherwise the last picked message gives the
 * date.
 */
export function previewOfSelected(
  rows: Rows,
  keys: ReadonlySet<string>,
  writerOf: OtherWriter,
): SharePreview | null {
  const picked = rows.filter((row) => keys.has(selectedRowKey(row)) && shareableMsg(row));
  const last = picked.at(-1);
  if (!last) return null;
  const question = rows[replyQuestionIndex(rows, rows.indexOf(last), shareableMsg)];
  // Two messages get the short layout only if the first is the very question of the last. With
  // rows q, a, r, b, selecting q and a qualifies, but q and b don't, because the question of `b`
  // is `r`.
  const isReplyWithQuestion = picked.length === 2 && picked[0] === question;
  const isReplyAlone = picked.length === 1 && last.role === 'assistant';
  const items =
    isReplyWithQuestion || isReplyAlone
      ? replyWithQuestion(last, isReplyWithQuestion ? question : undefined, writerOf)
      : picked.map((row) => shareItemOf(row, writerOf));
  const replies = picked.flatMap(({ role, segmentOf, id }) =>
    role === 'assistant' ? [segmentOf ?? id] : [],
  );
  // Pieces of a split reply give the same id: `x` and `x-2` both yield `x`, so the set has one
  // entry and `replyId` is `x`. Without replies the set is empty and no link is offered.
  return { items, date: last.at, ...(new Set(replies).size === 1 && { replyId: replies[0] }) };
}

const otherWriters = (chat: OpenChat) => (row: ChatRow) => otherWriter(chat, row);

export function shareSelected(chat: OpenChat) {
  const keys = chat.selectedRowKeys.get() ?? new Set();
  const preview = previewOfSelected(chat.chatRows.get(), keys, otherWriters(chat));
  if (preview) chat.sharePreview.set(preview);
}

/** Selects a reply and its question. Users who may only read the chat see the picture to share at once. */
export function shareReply(chat: OpenChat, replyId: string) {
  const rows = chat.chatRows.get();
  const ids = shareSelectionIds(rows, replyId, shareableMsg);
  // Converts row ids to selection keys, because the two differ for split or saved replies.
  const keys = new Set(rows.filter(({ id }) => ids.includes(id)).map(selectedRowKey));
  if (!keys.size) return;
  if (chat.memberRole.get() === 'viewer') {
    chat.sharePreview.set(previewOfSelected(rows, keys, otherWriters(chat)));
    return;
  }
  keyboard.dismiss();
  // An old preview is removed first, so that the new selection doesn't appear with a picture of
  // other messages.
  chat.sharePreview.set(null);
  chat.selectedRowKeys.set(keys);
}
