/*
 * Serves the community: reading and searching posts, blocking people, and writing posts, likes,
 * comments and reports. Reading starts from the posts visible to the caller, and lists of posts
 * share one way of paging. Changes go straight into the community state, whose lists of posts and
 * comments are replaced on deletion, so handlers read them from it anew instead of holding on to
 * them. The records sent back are made for the signed-in viewer.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { Hono } from 'hono';
import { isKnownAs } from '../account/knownAs';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import { searchForm } from '../core/searchForm';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { endFriendship, endSharing, relationTo } from '../rooms/friends';
import { fileReport } from '../rooms/reports';
import { areBlocked } from './blocks';
import { publicText, publish } from './publishing';
import { commentRecord, postRecord, userRecord } from './records';
import type { Comment, Post } from './state';
import { visibleComments, visiblePosts } from './visibility';

const PAGE_SIZE = 20;
/** Long enough for a journey to type before the texts of a post have loaded. */
const LOOKING_UP_MS = 1000;

/** Matches part of the name, but only the whole user name or phone number, so that nobody can enumerate them. */
const isFoundBy = (query: string, account: Account) =>
  searchForm(account.name).includes(query) || isKnownAs(account, query);

const gone = () => refuse(404, { code: 'COMMUNITY_NOT_FOUND' });

/**
 * Sorts by time first and by id among posts of the same moment, so that each post has a place of
 * its own. Paging compares these strings.
 */
const placeOf = ({ at, id }: Post) => `${at} ${id}`;

export function communityRoutes(service: Service) {
  const { state } = service;
  const { community } = state;
  const routes = new Hono<ApiEnv>();

  /**
   * The cursor holds the time and id of the last post seen, so that paging goes on even if that post was
   * deleted.
   */
  function pageOf(c: ApiContext, posts: readonly Post[]) {
    const viewer = signedIn(c);
    // Without a cursor this is an empty string, and the list starts at the top.
    const after = Buffer.from(c.req.query('cursor') ?? '', 'base64url').toString();
    // Works only on lists that run from the newest to the oldest by the same time and id. Being
    // strictly below the cursor leaves out the last post seen, and newer posts never push old ones
    // onto the next page.
    const left = after ? posts.filter((one) => placeOf(one) < after) : posts;
    const page = left.slice(0, PAGE_SIZE);
    // A cursor is given only if something is left after this page. For 45 posts, 45 and then 25
    // are left, so two pages have one, and the last 5 come without. Exactly 20 left also end the
    // list, which spares the reader an empty page.
    const last = left.length > PAGE_SIZE ? page.at(-1) : undefined;
    return {
      posts: page.map((one) => postRecord(service, one, viewer.id)),
      next_cursor: last ? Buffer.from(placeOf(last)).toString('base64url') : '',
    };
  }
  const postsFor = (c: ApiContext) => visiblePosts(state, signedIn(c).id);
  // A post hidden from the viewer gives the same 404 as one that doesn't exist. The routes that
  // show, delete, like or comment on a post all find it this way.
  const postOf = (c: ApiContext) => postsFor(c).find((one) => one.id === c.req.param('id')) ?? gone();

  routes.get('/community/feed', (c) => c.json(pageOf(c, postsFor(c))));

  routes.get('/community/topics/posts', (c) => {
    // Without a name this is undefined, which equals no topic, so the page is empty.
    const name = c.req.query('name')?.toLowerCase();
    const about = ({ topics }: Post) => topics.some((one) => one.toLowerCase() === name);
    return c.json(pageOf(c, postsFor(c).filter(about)));
  });

  routes.get('/community/search', (c) => {
    const viewer = signedIn(c);
    // An empty query must be caught below in both branches, because every text includes the empty
    // string and would match.
    const query = searchForm(c.req.query('q')?.trim() ?? '');
    if (c.req.query('type') === 'users') {
      // Leaves out accounts with an unfinished profile and blocks in either direction, so neither
      // side finds the other.
      const found = state.account.accounts.filter(
        (one) =>
          query && one.profileCompleted && isFoundBy(query, one) && !areBlocked(state, viewer.id, one.id),
      );
      return c.json({ users: found.map((one) => userRecord(service, one, viewer.id)) });
    }
    // Searches the finished record, as the title of the work and the author's name aren't stored
    // in the post. Both sides go through searchForm, or the same words could fail to match.
    const matches = (post: Post) => {
      const { title, headline, caption, author } = postRecord(service, post, viewer.id);
      return [title, headline, caption, author.name].some((text) => searchForm(text).includes(query));
    };
    return c.json(pageOf(c, query ? postsFor(c).filter(matches) : []));
  });

  routes.get('/community/users/:id', (c) => {
    const viewer = signedIn(c);
    const account = state.account.accounts.find((one) => one.id === c.req.param('id'));
    // Somebody blocked gets the same answer as for an unknown person, and so can't tell the two
    // apart.
    if (!account || areBlocked(state, viewer.id, account.id)) return refuse(404, 'Person not found');
    const own = postsFor(c).filter((one) => one.authorId === account.id);
    return c.json({ ...pageOf(c, own), user: userRecord(service, account, viewer.id) });
  });

  routes.post('/community/users/:id/block', (c) => {
    const { id: from } = signedIn(c);
    const to = c.req.param('id');
    if (to === from || !state.account.accounts.some((one) => one.id === to))
      return refuse(404, 'Person not found');
    // Blocking twice leaves one entry. An entry in the other direction is separate, since each
    // side may block the other.
    if (!community.blocks.some((one) => one.from === from && one.to === to))
      community.blocks.push({ from, to });
    // Runs on a repeated block as well, so sharing and friendship are ended whether or not the
    // entry is new.
    endSharing(service, from, to);
    endFriendship(service, from, to);
    return c.json({ success: true });
  });

  routes.get('/community/published', async (c) => {
    const account = signedIn(c);
    const workId = c.req.query('file_id') ?? c.req.query('app_id');
    // Waits before the lookup, so the answer includes a post made during the pause. If the work
    // has no post, all three texts are empty.
    await pause(LOOKING_UP_MS);
    const post = community.posts.find((one) => one.authorId === account.id && one.workId === workId);
    return c.json({
      post_id: post?.id ?? '',
      headline: post?.headline ?? '',
      caption: post?.caption ?? '',
    });
  });

  routes.post('/community/posts', async (c) => {
    // The answer has the same form for a new post and a correction; only updated tells them apart.
    const { post, updated } = publish(state, signedIn(c), await readBody(c));
    return c.json({ id: post.id, updated });
  });

  routes.get('/community/posts/:id', (c) => {
    const viewer = signedIn(c);
    const post = postOf(c);
    return c.json({
      post: postRecord(service, post, viewer.id),
      comments: visibleComments(state, viewer.id, post.id).map((one) =>
        commentRecord(service, one, viewer.id),
      ),
      author: { relation: relationTo(state, viewer.id, post.authorId) },
    });
  });

  routes.delete('/community/posts/:id', (c) => {
    const viewer = signedIn(c);
    const post = postOf(c);
    if (post.authorId !== viewer.id && post.keeperId !== viewer.id) return refuse(403, 'Not yours');
    community.posts = community.posts.filter((one) => one !== post);
    // Comments point to their post by id, so they have to go with it, or they would stay behind
    // without one.
    community.comments = community.comments.filter((one) => one.postId !== post.id);
    return c.json({ success: true });
  });

  const like = (c: ApiContext, liked: boolean) => {
    const viewer = signedIn(c);
    const post = postOf(c);
    // Taking the viewer out first makes both directions repeatable: a second like doesn't count
    // twice, and removing a like that was never given changes nothing.
    const others = post.likedBy.filter((one) => one !== viewer.id);
    post.likedBy = liked ? [...others, viewer.id] : others;
    return c.json({ liked, like_count: post.likedBy.length + post.moreLikes });
  };
  routes.put('/community/posts/:id/like', (c) => like(c, true));
  routes.delete('/community/posts/:id/like', (c) => like(c, false));

  routes.put('/community/posts/:id/dislike', (c) => {
    community.disliked.push({ accountId: signedIn(c).id, postId: postOf(c).id });
    return c.json({ success: true });
  });

  routes.post('/community/posts/:id/comments', async (c) => {
    const viewer = signedIn(c);
    const post = postOf(c);
    const fields = await readBody(c);
    // The text is already trimmed, so a comment of spaces alone is empty here and refused.
    const body = publicText(fields.body, 'comment') || refuse(422, 'The comment is empty');
    const answeredId = textOf(fields.reply_to);
    // Looks only among the comments of this post that the viewer can see, so nobody can answer a
    // comment from another post or a hidden one.
    const answered = visibleComments(state, viewer.id, post.id).find((one) => one.id === answeredId);
    if (answeredId && !answered) return refuse(404, { code: 'COMMUNITY_COMMENT_GONE' });
    // An answer to an answer takes over the parent of that answer, so each thread has a single
    // level. Whom it answers is kept in replyTo: if B answers A's comment and C answers B, C's
    // comment has A's as its parent and B as replyTo.
    const comment: Comment = {
      id: randomUUID(),
      postId: post.id,
      authorId: viewer.id,
      parentId: answered ? (answered.parentId ?? answered.id) : null,
      replyTo: answered?.authorId ?? null,
      body,
      at: serverTime(),
    };
    community.comments.push(comment);
    return c.json(commentRecord(service, comment, viewer.id));
  });

  routes.delete('/community/comments/:id', (c) => {
    const viewer = signedIn(c);
    const comment = community.comments.find((one) => one.id === c.req.param('id'));
    if (!comment) return refuse(404, { code: 'COMMUNITY_COMMENT_GONE' });
    if (!commentRecord(service, comment, viewer.id).can_delete) return refuse(403, 'Not yours');
    // One pass is enough, because each answer carries the id of the comment that heads its thread.
    // Deleting an answer removes just that one, as no comment has an answer for its parent.
    const left = community.comments.filter((one) => one !== comment && one.parentId !== comment.id);
    const removed = community.comments.length - left.length;
    community.comments = left;
    return c.json({ removed });
  });

  routes.post('/community/report', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const what = textOf(body.post_id) || textOf(body.comment_id);
    // Looks through all posts and comments, not just the visible ones, so something can still be
    // reported after its author was blocked.
    const known = [...community.posts, ...community.comments].some((one) => one.id === what);
    // For an unknown id gone() throws while the arguments are worked out, so no report is filed.
    fileReport(service, account, known ? what : gone(), body);
    return c.json({ success: true });
  });

  return routes;
}

/**
 * Lists the reports as they are at the time of each request, unfiltered.
 */
export function communitySwitches({ state }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/reports', (c) => c.json({ reports: state.rooms.reports }));

  return routes;
}
