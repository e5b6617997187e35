import type { MiniApp } from '../apps/state';
import type { LibraryFile } from '../files/state';
import type { SharedFile } from '../sharing/state';
import { seededPosts } from './seededPosts';
import { seededThread } from './seededThread';

export type Post = {
  id: string;
  authorId: string;
  kind: 'app' | 'file';
  workId: string;
  headline: string;
  caption: string;
  topics: string[];
  at: string;
  likedBy: string[];
  /** Likes beyond those of accounts in this service. */
  moreLikes: number;
  /** Somebody beside the author who may delete the post. */
  keeperId?: string;
  hasBrokenPreview?: boolean;
};

export type Comment = {
  id: string;
  postId: string;
  authorId: string;
  /** The first comment of the thread; null for the first one itself. */
  parentId: string | null;
  /** Account id of the person answered. */
  replyTo: string | null;
  body: string;
  at: string;
};

type CommunityState = {
  posts: Post[];
  comments: Comment[];
  /** Posts hidden by "not interested". */
  disliked: { accountId: string; postId: string }[];
  blocks: { from: string; to: string }[];
};

export type SeededWorks = { apps: MiniApp[]; files: LibraryFile[]; shares: SharedFile[] };

export const seedCommunity = (): CommunityState => ({
  posts: seededPosts(),
  comments: seededThread(),
  disliked: [],
  blocks: [],
});
