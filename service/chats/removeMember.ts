import type { Service } from '../core/service';
import { audienceOf } from './access';
import type { Conversation } from './state';

/** Removes a member and notifies everybody in the chat. */
export function removeMember({ feed }: Service, conversation: Conversation, accountId: string) {
  const audience = audienceOf(conversation);
  conversation.members = conversation.members.filter((one) => one.accountId !== accountId);
  feed.send(audience, { type: 'threads_changed' });
}
