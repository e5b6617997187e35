/*
 * Runs password sign-in and token renewal through the service's routes.
 */
import { serviceForTests } from '../testing/serviceForTests';

const { call, restart } = serviceForTests();

test('a refresh token gives the same new one for a minute, since an answer may be lost, then counts no more', async () => {
  const { body } = await call('POST', '/login-with-password', {
    account: 'anna@example.com',
    password: 'password1',
  });
  const renew = (token: unknown) => call('POST', '/auth/refresh', { refresh_token: token });

  const first = await renew(body.refresh_token);
  expect(first.status).toBe(200);
  expect(first.body.access_token).not.toBe(body.access_token);
  // The second renewal must still know the replaced token and derive the same successor after a
  // restart.
  await restart();
  expect((await renew(body.refresh_token)).body.refresh_token).toBe(first.body.refresh_token);

  // One second past the minute in which the replaced token still works.
  const later = Date.now() + 61_000;
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => later);
  expect((await renew(body.refresh_token)).status).toBe(401);
  // The current refresh token isn't bound to that minute.
  expect((await renew(first.body.refresh_token)).status).toBe(200);
  clock.mockRestore();
});
