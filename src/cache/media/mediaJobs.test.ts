/*
 * Runs one download against a test service with an unusable access token, to show that a file
 * still reaches the cache when the refresh before the download fails.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { liveService } from '@test/liveService';

const service = liveService();

test('a file is downloaded though the access token has expired and its first refresh fails', async () => {
  const { api }: typeof import('@/api/api') = require('@/api/api');
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  const { cacheRemoteMedia }: typeof import('./mediaCache') = require('./mediaCache');
  await api.login('anna@example.com', 'password1');
  // The refresh token is kept, so a later attempt can still replace the access token.
  await session.setTokens('expired', session.getRefreshToken() ?? '');
  await service.fail({ path: '/auth/refresh', status: 500 });
  const file = await cacheRemoteMedia(api.sandboxFileUrl(SEEDED_CHATS.samples, 'uploads/walk.mp4'));
  expect(file).toMatch(/^file:/);
});
