/*
 * Calls for the community: reading feeds, posts and profiles, publishing, and reacting to what
 * others have posted. Feeds come in pages, and the `next_cursor` of one page is the `cursor` for
 * the next call with the same arguments. Likes, deletions and blocks set a final state and are
 * sent through `retryOnce`, while publishing and commenting are plain posts. Reports take their
 * own path through `sendReport`.
 */
import type { ReportDraft } from '@/api/records/reports';
import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, post, put, remove } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import {
  anything,
  flag,
  id,
  list,
  nameText,
  number,
  plainText,
  type Read,
  record,
  text,
} from '@/lib/readers';
import { sendReport } from './sendReport';

/** The version of the server's answers that this app can read. */
const API_VERSION = 2;

const author = record({ id }, { name: nameText, avatar: text, official: flag });

const communityUser = record(
  { id },
  {
    name: nameText,
    username: text,
    avatar: text,
    post_count: number,
    /** "self", "friend", "outgoing" or "incoming" (friend requests), or "none". */
    relation: text,
    self: flag,
    official: flag,
  },
);
export type CommunityUser = Read<typeof communityUser>;

/**
 * Just `id` is required. `app` and `file` can both be missing, whatever `kind` says, so check them
 * before use.
 */
const communityPost = record(
  { id },
  {
    kind: text,
    title: nameText,
    headline: nameText,
    caption: plainText,
    created_at: text,
    author,
    liked: flag,
    like_count: number,
    comment_count: number,
    mine: flag,
    can_delete: flag,
    app: record({}, { id, url: text, preview_url: text }),
    file: record(
      {},
      {
        id,
        token: text,
        name: text,
        mime_type: text,
        type: text,
        size: number,
        preview_url: text,
        url: text,
      },
    ),
  },
);
export type CommunityPost = Read<typeof communityPost>;

const communityComment = record(
  { id },
  {
    parent_id: id,
    reply_to: record({}, { id, name: nameText }),
    author,
    body: plainText,
    created_at: text,
    can_delete: flag,
    mine: flag,
  },
);
export type CommunityComment = Read<typeof communityComment>;

/**
 * One reader for the feed, post search, topics and a user's posts. `user` is optional because
 * these calls share it.
 */
const feedPage = record(
  {},
  {
    posts: list(communityPost),
    next_cursor: text,
    user: communityUser,
  },
);
export type CommunityFeedPage = Read<typeof feedPage>;

/**
 * Without a readable `post` the whole answer is refused, but the comments and the author's
 * relation may be missing.
 */
const postPage = record(
  { post: communityPost },
  {
    comments: list(communityComment),
    author: record({}, { relation: text }),
  },
);
export type CommunityPostDetail = Read<typeof postPage>;

/**
 * The type doesn't tie `kind` to an id: the caller must fill `app_id` for an app and `file_id` for
 * a file.
 */
export type CommunityPublishBody = {
  kind: 'app' | 'file';
  app_id?: string;
  file_id?: string;
  headline: string;
  caption: string;
  topics: readonly string[];
};
/**
 * An answer without `post_id` passes the reader too, so check that field before treating something
 * as published.
 */
const publishedState = record({}, { post_id: id, headline: text, caption: text });

/**
 * Null, undefined and an empty string all ask for the first page: each call turns them into
 * undefined.
 */
type Cursor = string | null;

export const communityCalls = {
  communityFeed: (cursor?: Cursor, opts?: CallOptions) =>
    get(withQuery('/community/feed', { v: API_VERSION, cursor: cursor || undefined }), feedPage, opts),
  communitySearchPosts: (q: string, cursor?: Cursor, opts?: CallOptions) =>
    get(
      withQuery('/community/search', { q, type: 'posts', v: API_VERSION, cursor: cursor || undefined }),
      feedPage,
      opts,
    ),
  // Unlike the search for posts, this sends no version and no cursor, and its reader keeps no
  // `next_cursor`: there is one list and no further page.
  communitySearchUsers: (q: string, opts?: CallOptions) =>
    get(
      withQuery('/community/search', { q, type: 'users' }),
      record({}, { users: list(communityUser) }),
      opts,
    ),
  communityTopicPosts: (name: string, cursor?: Cursor, opts?: CallOptions) =>
    get(
      withQuery('/community/topics/posts', { name, v: API_VERSION, cursor: cursor || undefined }),
      feedPage,
      opts,
    ),
  // Returns a page like the feed's, with the posts in `posts` and the profile in `user`.
  communityUser: (userId: string, cursor?: Cursor, opts?: CallOptions) =>
    get(
      withQuery(path`/community/users/${userId}`, { v: API_VERSION, cursor: cursor || undefined }),
      feedPage,
      opts,
    ),
  communityPost: (postId: string, opts?: CallOptions) =>
    get(withQuery(path`/community/posts/${postId}`, { v: API_VERSION }), postPage, opts),

  // Not sent through `retryOnce`: the body carries no id by which a repeated request could be told
  // from a second publication.
  communityPublish: (body: CommunityPublishBody) =>
    post('/community/posts', body, record({}, { updated: flag })),
  // Asks about one thing at a time, and the file wins: with `fileId` f1 and `appId` a1, only
  // `file_id=f1` goes into the query.
  communityPublished: ({ fileId, appId }: { fileId?: string; appId?: string }, opts?: CallOptions) =>
    get(
      withQuery('/community/published', fileId ? { file_id: fileId } : { app_id: appId ?? '' }),
      publishedState,
      opts,
    ),
  // `liked` is the state the user wants, not the present one: true puts the like, false removes
  // it.
  communityLike: (postId: string, liked: boolean) => {
    const address = path`/community/posts/${postId}/like`;
    const likes = record({}, { liked: flag, like_count: number });
    // A toggle could undo itself when repeated; putting or removing the same like twice ends in
    // the same state. Both answers bring the new `like_count`, so the caller needn't count.
    return retryOnce(() => (liked ? put(address, undefined, likes) : remove(address, likes)));
  },
  communityDislike: (postId: string) =>
    retryOnce(() => put(path`/community/posts/${postId}/dislike`, undefined, anything)),
  communityDeletePost: (postId: string) =>
    retryOnce(() => remove(path`/community/posts/${postId}`, anything)),
  // Returns the new comment as the server stored it, so it can be added to the list without
  // loading the post again. As with publishing, a repeated request would look like a second
  // comment with the same words.
  communityComment: (postId: string, body: string, replyTo?: string | null) =>
    post(
      path`/community/posts/${postId}/comments`,
      { body, reply_to: replyTo || undefined },
      communityComment,
    ),
  communityDeleteComment: (commentId: string) =>
    retryOnce(() => remove(path`/community/comments/${commentId}`, record({}, { removed: number }))),
  // The target's key tells the server whether a post or a comment is meant; `sendReport` puts it
  // next to the fields of the report.
  communityReport: (target: { post_id: string } | { comment_id: string }, report: ReportDraft) =>
    sendReport('/community/report', target, report),
  communityBlock: (userId: string) =>
    retryOnce(() => post(path`/community/users/${userId}/block`, undefined, anything)),
};
