/*
 * Builds a complete conversation from its owner and any fields given, which override the defaults;
 * storing it is left to the caller.
 */
import { randomUUID } from 'node:crypto';
import { serverTime } from '../core/time';
import type { Conversation } from './state';

export function newConversation(given: Pick<Conversation, 'ownerId'> & Partial<Conversation>): Conversation {
  const now = serverTime();
  return {
    id: randomUUID(),
    kind: 'chat',
    title: '',
    titledByHand: false,
    createdAt: now,
    lastAt: now,
    pinned: false,
    projectId: null,
    model: null,
    effort: null,
    unread: 0,
    firstUnread: null,
    members: [],
    messages: [],
    ...given,
  };
}
