/*
 * Copies a conversation up to a chosen message into a new one owned by the account that asked.
 * What that account may read limits both the choice and the copy. Messages get new ids, and
 * references between them are rewritten to match. The result is returned without being added to
 * `chats.conversations`; the caller does that.
 */
import { randomUUID } from 'node:crypto';
import type { Account } from '../account/state';
import { refuse } from '../core/http';
import { readableMessages, roleIn } from './access';
import { addMessage } from './messages';
import { newConversation } from './newConversation';
import type { ChatsState, Conversation } from './state';

/**
 * Strips an earlier prefix in either language, so "Branch 2 · Trip" gives "Trip" and prefixes
 * don't pile up when a branch is branched.
 */
const BRANCH = /^(?:分支|Branch)(?: \d+)? · /;

/** The word "Branch" stands first, since lists cut long titles at the end. */
function branchTitle(taken: ReadonlySet<string>, title: string, language: string): string {
  if (!title) return '';
  const word = language.startsWith('zh') ? '分支' : 'Branch';
  const stem = title.replace(BRANCH, '');
  let branch = `${word} · ${stem}`;
  // The first branch has no number: if "Branch · Trip" is taken, "Branch 2 · Trip" is tried, then
  // 3, until one is free.
  for (let count = 2; taken.has(branch); count += 1) branch = `${word} ${count} · ${stem}`;
  return branch;
}

type Wish = { messageId: string; language: string };

export function branchOf(
  chats: ChatsState,
  source: Conversation,
  account: Account,
  { messageId, language }: Wish,
): Conversation {
  const messages = readableMessages(source, account.id);
  // Either id of a message is accepted. The index belongs to the filtered list, so `slice` below
  // must use that same list.
  const end = messages.findIndex((one) => one.id === messageId || one.db_id === messageId);
  if (end < 0) return refuse(404, 'Message not found');
  const readable = chats.conversations.filter((one) => roleIn(one, account.id));
  const branch = newConversation({
    ownerId: account.id,
    title: branchTitle(new Set(readable.map(({ title }) => title)), source.title, language),
    projectId: source.ownerId === account.id ? source.projectId : null,
    model: source.model,
    effort: source.effort,
  });
  const copied = messages.slice(0, end + 1);
  // The origin is noted on the last reply copied; a copy without replies carries no note.
  const lastReply = copied.findLast((one) => !one.is_user);
  // All new ids exist before the first message is copied, so a reference resolves wherever its
  // target stands. Ids outside the copy stay as they are.
  const copyIds = new Map(copied.map(({ id }) => [id, randomUUID()]));
  const copyIdOf = (id: unknown) => copyIds.get(String(id)) ?? id;
  for (const message of copied) {
    // `addMessage` lets given fields win, so a kept `db_id` would replace the fresh one. The
    // timestamp does stay, and with it the original times.
    const { db_id: _stored, ...rest } = message;
    const { turn_root_client_message_id: root } = message.metadata;
    const { steers } = message.additional_kwargs;
    addMessage(chats, branch, {
      ...rest,
      id: copyIds.get(message.id),
      // Replies and messages sent into them refer to their question by id: these ids change, too.
      additional_kwargs: {
        ...message.additional_kwargs,
        ...(Array.isArray(steers) && {
          steers: steers.map((point) => ({ ...point, client_message_id: copyIdOf(point.client_message_id) })),
        }),
      },
      metadata: {
        ...message.metadata,
        ...(root !== undefined && { turn_root_client_message_id: copyIdOf(root) }),
        ...(message === lastReply && {
          branched_from: { conversation_id: source.id, title: source.title },
        }),
      },
    });
  }
  return branch;
}
