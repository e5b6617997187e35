/*
 * Tests sign-up, deletion and password sign-in through the routes of a running test service, as
 * the app would use them.
 */
import { serviceForTests } from '../testing/serviceForTests';
import { BEN } from './seededAccounts';

const { call, url, signIn } = serviceForTests();

test('a new account goes on in the language in which it was made', async () => {
  const email = 'mia@example.com';
  await call('POST', '/send-verification-code', { email });
  // The request is made by hand because it needs its own language header.
  const answer = await fetch(url('/login-email'), {
    method: 'POST',
    headers: { 'X-Language': 'zh-CN' },
    body: JSON.stringify({ email, verification_code: '123456' }),
  });
  const { access_token: token } = await answer.json();
  const { body } = await call('GET', '/preferences', undefined, token);
  // The language is taken over from the header but does not count as chosen by the user.
  expect(body).toMatchObject({ language: 'zh-CN', language_chosen: false });
});

test('who deletes an account leaves no friend, room, chat or post behind', async () => {
  const [ben, anna] = await Promise.all([signIn('ben@example.com'), signIn()]);
  await call('DELETE', '/me/account', undefined, ben);
  const lists = await Promise.all(
    ['/friends', '/threads', '/community/feed'].map((path) => call('GET', path, undefined, anna)),
  );
  for (const { status, body } of lists) {
    expect(status).toBe(200);
    // Searching the whole answer as text finds Ben's id at any depth, also inside nested members
    // or authors.
    expect(JSON.stringify(body)).not.toContain(BEN);
  }
});

test('a number of the mainland leads in with a password, also without its calling code', async () => {
  const token = await signIn('cleo@example.com');
  const number = { kind: 'phone', value: '+8613812345678' };
  const { body } = await call('POST', '/me/contact-change', number, token);
  // This is Cleo's first number, so there is no old contact to verify and a single code completes
  // the change.
  await call('POST', `/me/contact-change/${body.id}/verify`, { code: '123456' }, token);
  for (const account of ['13812345678', '+8613812345678', 'Cleo_01']) {
    const answer = await call('POST', '/login-with-password', { account, password: 'password1' });
    expect(answer.body.user).toMatchObject({ name: 'Cleo' });
  }
});
