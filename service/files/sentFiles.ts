/*
 * Keeps the files of a chat's messages in the library as copies of their own, and removes them
 * again for a given chat. The path in the chat, stored as sentFrom, links the two: it prevents a
 * second copy and marks what to remove.
 */
import { statSync } from 'node:fs';
import type { Account } from '../account/state';
import type { Conversation, Message } from '../chats/state';
import { isRecord, textOf } from '../core/http';
import type { Service } from '../core/service';
import { newLibraryFile } from './library';

export function keepSentFiles(
  { state, files }: Service,
  { id: accountId }: Account,
  { id: chat, incognitoAliveAt }: Conversation,
  { content }: Pick<Message, 'content'>,
) {
  // Plain text has no blocks that could name files, and a chat with incognitoAliveAt set leaves
  // nothing in the library.
  if (typeof content === 'string' || incognitoAliveAt !== undefined) return;
  const { library } = state.files;
  for (const block of content) {
    if (!isRecord(block) || block.type === 'audio') continue;
    const path = textOf(block.file_path) || textOf(block.sandboxPath);
    // New files join this same list within the loop, so a path that appears twice in one message
    // is also kept once.
    const isKnown = library.some((file) => file.sourceConversationId === chat && file.sentFrom === path);
    // An empty path finds nothing, since insideFolder refuses it, and the block is skipped.
    const place = files.findChatFile(chat, path);
    if (!place || isKnown) continue;
    const given = { accountId, name: textOf(block.name), sourceConversationId: chat, sentFrom: path };
    // The size is measured on the disk and not taken from the message.
    const file = newLibraryFile({ ...given, uploaded: true }, statSync(place).size);
    files.copyToLibrary(file, place);
    library.push(file);
  }
}

export function forgetSentFiles({ state, files }: Service, { id }: Conversation) {
  // Files without sentFrom stay in the library, even if they come from this chat.
  const sent = state.files.library.filter((file) => file.sourceConversationId === id && file.sentFrom);
  for (const file of sent) files.deleteLibraryFile(file);
  state.files.library = state.files.library.filter((file) => !sent.includes(file));
}
