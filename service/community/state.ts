import type { MiniApp } from '../apps/state';
import type { LibraryFile } from '../files/state';
import type { SharedFile } from '../sharing/state';
import { seededPosts } from './seededPosts';
import { seededThread } from './seededThread';

/** An app or a file of its author, with words of theirs. */
export type Post = {
  id: string;
  authorId: string;
  kind: 'app' | 'file';
  /** Of the app or the file. */
  workId: string;
  headline: string;
  caption: string;
  topics: string[];
  at: string;
  likedBy: string[];
  /** Likes of people without an account here. */
  moreLikes: number;
  /** Who may delete it, beside its author. */
  keeperId?: string;
  /** The address of its preview leads nowhere. */
  hasBrokenPreview?: boolean;
};

export type Comment = {
  id: string;
  postId: string;
  authorId: string;
  /** The first comment of the thread; null for that one itself. */
  parentId: string | null;
  /** Whom it answers. */
  replyTo: string | null;
  body: string;
  at: string;
};

export type CommunityState = {
  posts: Post[];
  comments: Comment[];
  /** Posts that somebody doesn't want to see. */
  disliked: { accountId: string; postId: string }[];
  /** Two people who don't meet here any more. */
  blocks: { from: string; to: string }[];
};

export type SeededWorks = { apps: MiniApp[]; files: LibraryFile[]; shares: SharedFile[] };

export const seedCommunity = (): CommunityState => ({
  posts: seededPosts(),
  comments: seededThread(),
  disliked: [],
  blocks: [],
});
