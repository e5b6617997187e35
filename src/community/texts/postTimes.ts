import type { CommunityStrings } from './communityStrings';

export const postCount = (count: number, { posts, postsOne }: CommunityStrings): string =>
  count === 1 ? postsOne : posts.replace('{n}', String(count));
