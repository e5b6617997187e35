import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { dropPosts } from '@/community/posts/patchCachedPost';

export async function blockPerson(client: QueryClient, userId: string): Promise<void> {
  await api.communityBlock(userId);
  await dropPosts(client, ({ author }) => author?.id === userId);
  for (const queryKey of [['community'] as const, ['friends'] as const, ['threads'] as const])
    client.invalidateQueries({ queryKey }).catch(() => {});
}
