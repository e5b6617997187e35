import type { RoomSnapshot } from '@/api/records/room';
import { lastVisitedConversation } from '@/cache/snapshot/visitedConversations';
import type { ChatRow } from './chatRow';
import { dropPlatformCards, forgetPlatformCards } from './platformCards';
import { createRecentEntries } from './recentEntries';

/** Chats and rooms of which the last rows are at hand when they open. */
export const RECENT_CHAT_CACHE_LIMIT = 10;
/** Rows kept of each conversation. */
export const LIVE_TRANSCRIPT_LIMIT = 20;

/** Conversations whose reply is streaming. */
const streams = new Set<string>();

export const touchLiveStream = (conversationId: string) => {
  streams.add(conversationId);
};

export const dropLiveStream = (conversationId: string) => {
  streams.delete(conversationId);
};

const isInUse = (conversationId: string) =>
  streams.has(conversationId) || conversationId === lastVisitedConversation();

/** The last rows of recent conversations, saved and live together. Stored lists are never changed. */
export const liveTranscript = createRecentEntries<readonly ChatRow[]>(RECENT_CHAT_CACHE_LIMIT, isInUse);

/** What recent rooms showed last. */
export const roomCache = createRecentEntries<{ room: RoomSnapshot; updatedAt: number }>(
  RECENT_CHAT_CACHE_LIMIT,
);

/** For a change of account. */
export function clearChatCaches() {
  roomCache.clear();
  liveTranscript.clear();
  streams.clear();
  forgetPlatformCards();
}

/** When the system runs short of memory: keeps what is on screen or still running. */
export function trimChatCachesForMemory() {
  const newestRoom = roomCache.ids().at(-1);
  roomCache.keepOnly((id) => id === newestRoom);
  liveTranscript.keepOnly(isInUse);
  dropPlatformCards();
}
