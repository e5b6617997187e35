import { serviceForTests } from '../testing/serviceForTests';

const { call, restart } = serviceForTests();

test('a refresh token counts once, also after a restart of the service', async () => {
  const { body } = await call('POST', '/login-with-password', {
    account: 'anna@example.com',
    password: 'password1',
  });
  const renew = (token: unknown) => call('POST', '/auth/refresh', { refresh_token: token });

  const first = await renew(body.refresh_token);
  expect(first.status).toBe(200);
  expect(first.body.access_token).not.toBe(body.access_token);
  await restart();
  expect((await renew(body.refresh_token)).status).toBe(401);
  expect((await renew(first.body.refresh_token)).status).toBe(200);
});
