/*
 * Turns the body of a request into a post of the caller's own app or file, or into a correction of
 * the post that this work already has. The work is checked first, then the texts, then the rate,
 * and only after that are the share access and the list of posts changed, so a refusal by these
 * checks leaves no half-made post. The checks count on refuse to throw, as several go straight on
 * after it.
 */
import { randomUUID } from 'node:crypto';
import type { Account } from '../account/state';
import { type Fields, refuse, textOf, textsOf } from '../core/http';
import { MINUTE, serverTime } from '../core/time';
import type { State } from '../features';
import { isPasswordActive, ownItem } from '../sharing/access';
import type { Access } from '../sharing/state';
import type { Post } from './state';

const LONGEST = { headline: 60, caption: 500, comment: 500 };
const MOST_IN_A_MINUTE = 5;
const UNSAFE = /demo unsafe/i;

/**
 * Trims before it measures, so surrounding spaces don't count: a headline of 60 code units passes
 * and one of 61 is refused. Empty text passes, and callers that need some must check for it.
 */
export function publicText(value: unknown, kind: keyof typeof LONGEST): string {
  const text = textOf(value).trim();
  if (text.length > LONGEST[kind]) return refuse(422, `The ${kind} is too long`);
  if (UNSAFE.test(text)) return refuse(400, { code: 'UGC_CONTENT_UNSAFE' });
  return text;
}

const gone = () => refuse(404, { code: 'COMMUNITY_TARGET_GONE' });

function workToPost(
  state: State,
  account: Account,
  { kind, app_id, file_id }: Fields,
): Pick<Post, 'kind' | 'workId'> & { access: Access } {
  if (kind !== 'app' && kind !== 'file') return refuse(400, { code: 'COMMUNITY_BAD_KIND' });
  const workId = textOf(kind === 'app' ? app_id : file_id);
  const own = state.files.library.filter((one) => one.accountId === account.id);
  // Folders and files share one list. An id is known to be a folder if some entry of the same
  // account lies in it, that is, has the id and a slash as its folder.
  if (kind === 'file' && own.some((one) => one.folder === `${workId}/`))
    return refuse(400, { code: 'COMMUNITY_FOLDER' });
  const exists = kind === 'app' ? state.apps.apps : state.files.library;
  // A work of another account is refused just like a missing one, so the answer doesn't tell which
  // ids exist.
  if (!exists.some((one) => one.id === workId && one.accountId === account.id)) return gone();
  const item = ownItem(state, account, kind, workId);
  if (item.kind === 'app' && item.access.status !== 'live') refuse(400, { code: 'COMMUNITY_APP_OFF' });
  if (isPasswordActive(item.access)) refuse(400, { code: 'COMMUNITY_PASSWORD' });
  return { kind, workId, access: item.access };
}

/** Creates the post of a work, or changes it: each work has only one. */
export function publish(state: State, account: Account, body: Fields): { post: Post; updated: boolean } {
  const { kind, workId, access } = workToPost(state, account, body);
  const texts = {
    headline: publicText(body.headline, 'headline'),
    caption: publicText(body.caption, 'caption'),
  };
  const topics = textsOf(body.topics);
  const { posts } = state.community;
  // Looked up before the rate is checked, so corrections are neither limited nor counted.
  const known = posts.find((one) => one.authorId === account.id && one.workId === workId);
  if (known) {
    // With no topics the last argument is false, which Object.assign ignores, and the post keeps
    // its old ones. Headline and caption are replaced even by empty texts.
    Object.assign(known, texts, topics.length > 0 && { topics });
    return { post: known, updated: true };
  }
  // Compares times as strings, which needs serverTime to give text that sorts by time. With five
  // posts of the account from the last minute, a sixth is refused.
  const since = serverTime(Date.now() - MINUTE);
  if (posts.filter((one) => one.authorId === account.id && one.at > since).length >= MOST_IN_A_MINUTE)
    refuse(429, { code: 'COMMUNITY_RATE_LIMIT' });
  // A new post opens its work to everybody. Corrections keep what the owner has chosen since.
  access.visibility = 'link';
  const post: Post = {
    id: randomUUID(),
    authorId: account.id,
    kind,
    workId,
    ...texts,
    topics,
    at: serverTime(),
    likedBy: [],
    moreLikes: 0,
  };
  posts.push(post);
  return { post, updated: false };
}
