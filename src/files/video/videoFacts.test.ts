/*
 * Checks against the live test service that asking for a video's size first renews an expired
 * access token.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { liveService } from '@test/liveService';

liveService();

test('the size of a video is known also if the access token has expired', async () => {
  const { api }: typeof import('@/api/api') = require('@/api/api');
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  const { videoFacts }: typeof import('./videoFacts') = require('./videoFacts');
  await api.login('anna@example.com', 'password1');
  // Only the access token is spoiled. The refresh token stays, since a new access token can't be
  // obtained without it.
  await session.setTokens('expired', session.getRefreshToken() ?? '');
  const facts = await videoFacts(api.sandboxFileUrl(SEEDED_CHATS.samples, 'uploads/walk.mp4'));
  expect(facts.meta?.width).toBeGreaterThan(0);
});
