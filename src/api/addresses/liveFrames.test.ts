/*
 * Fetches a live picture from a scripted service and checks the retry after a 401 and the stop on
 * a 404 or a change of account. Each test lists the answers in order; the refresh comes first
 * because the token is renewed before the picture is requested.
 */
import { liveService } from '@test/liveService';

const service = liveService();
const target = { kind: 'device', deviceId: 'd', source: 'screen' } as const;
const path = '/session/local-devices/d/stream/frame.jpg';

let fetchLiveFrame: typeof import('./liveFrames').fetchLiveFrame;
let session: typeof import('@/api/session/session').session;

beforeAll(() => {
  ({ fetchLiveFrame } = require('./liveFrames'));
  ({ session } = require('@/api/session/session'));
});
beforeEach(async () => {
  await service.reset();
  await session.setAuth({ id: 'anna' }, 'old', 'refresh');
});

const renewed = { path: '/auth/refresh', status: 200, body: { access_token: 'new', refresh_token: 'next' } };

test('a picture is fetched again after the token was refreshed', async () => {
  await service.fail(renewed, { path, status: 401 }, renewed, { path, status: 200, body: 'picture' });
  // The expected bytes include quotes, because the text body arrives as JSON.
  expect(await fetchLiveFrame(target)).toBe(`data:image/jpeg;base64,${btoa('"picture"')}`);
});

test('fails with 404 if the server has no picture', async () => {
  await service.fail(renewed, { path, status: 404 });
  await expect(fetchLiveFrame(target)).rejects.toMatchObject({ status: 404, message: 'Frame unavailable' });
});

test('fetches nothing after another account has signed in', async () => {
  await service.fail(renewed);
  // Not awaited, so that the account changes before the picture is requested.
  const frame = fetchLiveFrame(target);
  await session.setAuth({ id: 'ben' }, 'access', 'refresh');
  await expect(frame).rejects.toThrow('Viewer closed');
});
