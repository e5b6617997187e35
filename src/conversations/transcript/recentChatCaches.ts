/*
 * Holds recent transcripts and rooms in memory and decides what leaves them. Transcripts of chats
 * in use are exempt from the size limit and from trimming, while rooms have no such protection.
 * Clearing empties everything, including the set of streaming chats and the platform cards.
 */
import type { RoomSnapshot } from '@/api/records/room';
import { isForgottenChat } from '@/cache/forgottenChats';
import { lastVisitedConversation } from '@/cache/snapshot/visitedConversations';
import type { ChatRow } from './chatRow';
import { forgetPlatformCards, trimPlatformCardsForMemory } from './platformCards';
import { createRecentEntries } from './recentEntries';

export const RECENT_CHAT_CACHE_LIMIT = 10;
export const LIVE_TRANSCRIPT_LIMIT = 20;

/** Chats with a running reply. Their rows stay in memory. */
const streamingChats = new Set<string>();

/**
 * The chat's rows can't be evicted until dropLiveStream or clearChatCaches is called.
 */
export const touchLiveStream = (conversationId: string) => {
  streamingChats.add(conversationId);
};

export const dropLiveStream = (conversationId: string) => {
  streamingChats.delete(conversationId);
};

const isInUse = (conversationId: string) =>
  streamingChats.has(conversationId) || conversationId === lastVisitedConversation();

const transcripts = createRecentEntries<readonly ChatRow[]>(RECENT_CHAT_CACHE_LIMIT, isInUse);

/** The newest rows of each chat that was opened lately. */
export const liveTranscript: typeof transcripts = {
  ...transcripts,
  // Refuses rows of a forgotten chat, so that a late write can't bring its transcript back.
  set(conversationId, rows) {
    if (!isForgottenChat(conversationId)) transcripts.set(conversationId, rows);
  },
};

export const roomCache = createRecentEntries<{ room: RoomSnapshot; updatedAt: number }>(
  RECENT_CHAT_CACHE_LIMIT,
);

export function clearChatCaches() {
  roomCache.clear();
  liveTranscript.clear();
  streamingChats.clear();
  forgetPlatformCards();
}

export function trimChatCachesForMemory() {
  // Ids run from oldest to newest, so the last one is the room that was set most recently.
  const newestRoom = roomCache.ids().at(-1);
  roomCache.keepOnly((id) => id === newestRoom);
  liveTranscript.keepOnly(isInUse);
  trimPlatformCardsForMemory();
}
