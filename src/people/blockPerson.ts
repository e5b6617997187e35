/*
 * Blocks a person on the server, then removes their posts from the cache and refreshes the
 * affected lists without waiting for them. If the server call fails, the cache stays untouched.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { dropPosts } from '@/community/posts/patchCachedPost';

export async function blockPerson(client: QueryClient, userId: string): Promise<void> {
  await api.communityBlock(userId);
  await dropPosts(client, ({ author }) => author?.id === userId);
  for (const kind of ['community', 'friends', 'threads'] as const) {
    client.invalidateQueries({ queryKey: [kind] }).catch(() => {});
  }
}
