/*
 * Shapes accounts, posts and comments into the records that the routes send. Nearly all of them
 * are made for one viewer, whose id decides what counts as liked or as their own, what they may
 * delete, and which comments and posts are counted. The author's record is the common piece,
 * nested in posts and comments and extended for users.
 */
import { OFFICIAL } from '../account/seededAccounts';
import type { Account } from '../account/state';
import { appAddress } from '../apps/records';
import type { Service } from '../core/service';
import type { LibraryFile } from '../files/state';
import { relationTo } from '../rooms/friends';
import { shareAddress } from '../sharing/records';
import type { SharedFile } from '../sharing/state';
import type { Comment, Post } from './state';
import { visibleComments, visiblePosts, workOf } from './visibility';

/**
 * An account that isn't found gives an empty name and nulls instead of an error, so its posts and
 * comments can still be listed.
 */
const authorRecord = ({ state }: Service, id: string) => {
  const account = state.account.accounts.find((one) => one.id === id);
  return {
    id,
    name: account?.name ?? '',
    username: account?.username ?? null,
    avatar: account?.avatar ?? null,
    official: id === OFFICIAL,
  };
};

const PREVIEW_FORMS = { image: 'image-thumb-v1', video: 'poster', document: 'page-thumb-v1' } as const;
const PREVIEW_WIDTH = 960;

/**
 * Office files are recognised by a part of their long MIME types, such as wordprocessing or
 * presentation. Anything else that isn't a PDF, image or video, plain text for example, is other.
 */
function typeOf(mime: string): keyof typeof PREVIEW_FORMS | 'other' {
  if (mime.startsWith('image/')) return 'image';
  if (mime.startsWith('video/')) return 'video';
  return /pdf|presentation|wordprocessing/.test(mime) ? 'document' : 'other';
}

function fileRecord(service: Service, file: LibraryFile, share: SharedFile, isBroken = false) {
  const type = typeOf(file.mime);
  // Null means that there is no preview, and the address is then sent empty. A broken preview is
  // different: it still gets an address, with as=none in it. An image normally asks for
  // as=image-thumb-v1&w=960.
  const form = type === 'other' ? null : isBroken ? 'none' : PREVIEW_FORMS[type];
  const preview = `/api/knowledge-base/shared/${share.token}/preview?as=${form}&w=${PREVIEW_WIDTH}`;
  return {
    id: file.id,
    token: share.token,
    name: file.name,
    mime_type: file.mime,
    type,
    size: file.revisions.at(-1)?.size ?? 0,
    preview_url: form ? preview : '',
    url: shareAddress(service, share),
  };
}

/**
 * A record holds either app or file, never both: spreading false or undefined adds nothing. If the
 * work can't be found, both are left out and the title is empty. The number of likes adds those
 * without an account to the listed ones, so 3 in likedBy and 10 in moreLikes give 13.
 */
export function postRecord(service: Service, post: Post, viewerId: string) {
  const { state } = service;
  const work = workOf(state, post);
  const isMine = post.authorId === viewerId;
  return {
    id: post.id,
    kind: post.kind,
    title: work?.access.title ?? '',
    headline: post.headline,
    caption: post.caption,
    created_at: post.at,
    author: authorRecord(service, post.authorId),
    liked: post.likedBy.includes(viewerId),
    like_count: post.likedBy.length + post.moreLikes,
    comment_count: visibleComments(state, viewerId, post.id).length,
    mine: isMine,
    can_delete: isMine || post.keeperId === viewerId,
    ...(work?.kind === 'app' && {
      app: {
        id: work.app.id,
        url: appAddress(service, work.app),
        preview_url: `/api/apps/preview/${work.app.token}`,
      },
    }),
    ...(work?.kind === 'file' && {
      file: fileRecord(service, work.file, work.access, post.hasBrokenPreview),
    }),
  };
}

/**
 * The route that deletes comments relies on can_delete as its permission check, so a change to
 * that field changes who may delete: now the comment's author and the author of the post.
 */
export function commentRecord(service: Service, comment: Comment, viewerId: string) {
  const isMine = comment.authorId === viewerId;
  const post = service.state.community.posts.find((one) => one.id === comment.postId);
  // Here replyTo is the id of an account, not of a comment; the comment that heads the thread is
  // in parentId.
  const answered = comment.replyTo && authorRecord(service, comment.replyTo);
  return {
    id: comment.id,
    parent_id: comment.parentId ?? '',
    reply_to: answered ? { id: answered.id, name: answered.name } : null,
    author: authorRecord(service, comment.authorId),
    body: comment.body,
    created_at: comment.at,
    can_delete: isMine || post?.authorId === viewerId,
    mine: isMine,
  };
}

/**
 * Counts only the posts that the viewer can see, so two viewers may get different numbers for the
 * same person.
 */
export const userRecord = (service: Service, { id }: Account, viewerId: string) => ({
  ...authorRecord(service, id),
  post_count: visiblePosts(service.state, viewerId).filter((one) => one.authorId === id).length,
  relation: relationTo(service.state, viewerId, id),
  self: id === viewerId,
});
