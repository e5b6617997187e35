/*
 * Takes an account out of a chat and announces the changed list.
 */
import type { Service } from '../core/service';
import { audienceOf } from './access';
import type { Conversation } from './state';

export function removeMember({ feed }: Service, conversation: Conversation, accountId: string) {
  // Worked out before the member goes, so the removed account can still be counted in.
  const audience = audienceOf(conversation);
  conversation.members = conversation.members.filter((one) => one.accountId !== accountId);
  feed.send(audience, { type: 'threads_changed' });
}
