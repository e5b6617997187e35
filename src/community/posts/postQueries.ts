/*
 * Describes the paged lists of posts as query options: feed, one person's posts, search results
 * and topics. They differ only in their key and in the API call that reads a page from a cursor.
 */
import { infiniteQueryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { CommunityFeedPage } from '@/api/endpoints/people/community';
import type { CallOptions } from '@/api/request/calls';

type ReadPage = (cursor: string, options: CallOptions) => Promise<CommunityFeedPage>;

/**
 * Every key starts with "community", the prefix under which editPosts finds cached posts. The
 * owner's id keeps the lists of different accounts apart.
 */
const postPages = (
  listKind: 'feed' | 'user' | 'search' | 'topic',
  ownerId: string,
  listKey: string,
  read: ReadPage,
) =>
  infiniteQueryOptions({
    queryKey: listKey ? ['community', listKind, ownerId, listKey] : ['community', listKind, ownerId],
    queryFn: ({ pageParam, signal }) => read(pageParam, { ownerId, signal }),
    initialPageParam: '',
    // A missing or empty cursor becomes undefined, which tells the query that there are no more
    // pages.
    getNextPageParam: ({ next_cursor }) => next_cursor || undefined,
  });

export type PostPagesQuery = ReturnType<typeof postPages>;

export const feedPages = (ownerId: string) => postPages('feed', ownerId, '', api.communityFeed);

export const personPages = (ownerId: string, userId: string) =>
  postPages('user', ownerId, userId, (cursor, options) => api.communityUser(userId, cursor, options));

export const foundPages = (ownerId: string, text: string) =>
  postPages('search', ownerId, text, (cursor, options) => api.communitySearchPosts(text, cursor, options));

/**
 * "AI" and "ai" share one cache entry, but the request sends the name as it was given.
 */
export const topicPages = (ownerId: string, name: string) =>
  postPages('topic', ownerId, name.toLowerCase(), (cursor, options) =>
    api.communityTopicPosts(name, cursor, options),
  );
