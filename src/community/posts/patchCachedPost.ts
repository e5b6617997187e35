import type { QueryClient } from '@tanstack/react-query';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { type CacheEdit, optimisticWithoutReload } from '@/cache/optimistic';
import { isRecord } from '@/lib/isRecord';

/** Returns null to remove the post from lists. */
type PostChange = (post: CommunityPost) => CommunityPost | null;

/** Responses were validated when they arrived, so an id is enough to recognise a post. */
const isPost = (value: unknown): value is CommunityPost => isRecord(value) && typeof value.id === 'string';

function changedList(posts: readonly unknown[], change: PostChange): readonly unknown[] {
  const next = posts.flatMap((post) => (isPost(post) ? (change(post) ?? []) : [post]));
  return next.length === posts.length && next.every((post, index) => post === posts[index]) ? posts : next;
}

function changedPage(page: unknown, change: PostChange): unknown {
  if (!isRecord(page) || !Array.isArray(page.posts)) return page;
  const posts = changedList(page.posts, change);
  return posts === page.posts ? page : { ...page, posts };
}

function changedData(data: unknown, change: PostChange): unknown {
  if (!isRecord(data)) return data;
  if (Array.isArray(data.pages)) {
    const { pages } = data;
    const next = pages.map((page) => changedPage(page, change));
    return next.every((page, index) => page === pages[index]) ? data : { ...data, pages: next };
  }
  if (!isPost(data.post)) return data;
  // A deleted post stays in the cache of its own page, because somebody may be reading it.
  const post = change(data.post) ?? data.post;
  return post === data.post ? data : { ...data, post };
}

/** Changes posts in all cached lists and on their own pages. Unaffected lists and pages stay the same objects. */
export const editPosts = (change: PostChange, undo?: PostChange): CacheEdit => ({
  key: ['community'],
  update: (data) => changedData(data, change),
  ...(undo && { undo: (data) => changedData(data, undo) }),
});

export const onlyPost =
  (id: string, change: PostChange): PostChange =>
  (post) =>
    post.id === id ? change(post) : post;

export function patchCachedPost(client: QueryClient, id: string, change: PostChange): void {
  const edit = editPosts(onlyPost(id, change));
  client.setQueriesData({ queryKey: edit.key }, (data: unknown) => edit.update(data, edit.key));
}

/** Requests that are already running may still contain the posts, so they are cancelled and repeated. */
export const dropPosts = (client: QueryClient, test: (post: CommunityPost) => boolean) =>
  optimisticWithoutReload(client, [editPosts((post) => (test(post) ? null : post))], async () => {});
