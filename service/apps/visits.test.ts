/*
 * Checks over HTTP who may open a small app and under which headers. A visitor gets in with a
 * cookie earned by a password, through an open link, or as a member of the chat in which the app
 * was built. Apps and addresses are paired by their last digits: sharing is set on an id that
 * starts with a1, while the page is opened under the same digits after a3. The app ending in 06
 * serves several tests, so the one that restricts it must open it again.
 */
import { BEN } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { serviceForTests } from '../testing/serviceForTests';

const { call, url, signIn } = serviceForTests();

const protectedApp = () => url('/apps/view/a3000000-0000-4000-8000-000000000014/');

test('in a browser the password of an app opens it, until too many were wrong', async () => {
  // A redirect must not be followed here: fetch would then show only the last answer's headers,
  // and the cookie is set on the answer to the POST itself.
  const give = (password: string) =>
    fetch(protectedApp(), { method: 'POST', body: new URLSearchParams({ password }), redirect: 'manual' });
  const closed = await fetch(protectedApp(), { headers: { 'Accept-Language': 'pt-BR' } });
  expect(closed.status).toBe(403);
  expect(await closed.text()).toContain('Este app precisa de uma senha.');
  expect((await give('harbour')).headers.get('Set-Cookie')).toBeNull();

  // Keeps the name=value pair and drops attributes such as Path. Without a cookie this becomes an
  // empty string, so the check of the page below fails instead of this line.
  const Cookie = (await give('lighthouse')).headers.get('Set-Cookie')?.split(';')[0] ?? '';
  const opened = await fetch(protectedApp(), { headers: { Cookie } });
  expect(await opened.text()).toContain('<h1>Family recipes</h1>');

  // Awaited one by one, so all five wrong answers have arrived before the right password is tried
  // and refused.
  for (let count = 0; count < 5; count += 1) await give('harbour');
  expect((await give('lighthouse')).status).toBe(403);
});

test('who gave the password sees the app until its owner keeps it to herself', async () => {
  const anna = await signIn();
  const access = '/share-access/app/a1000000-0000-4000-8000-000000000006';
  const address = url('/apps/view/a3000000-0000-4000-8000-000000000006/');
  await call('PUT', access, { visibility: 'link', password: 'lighthouse' }, anna);
  const body = new URLSearchParams({ password: 'lighthouse' });
  const entry = await fetch(address, { method: 'POST', body, redirect: 'manual' });
  const Cookie = entry.headers.get('Set-Cookie')?.split(';')[0] ?? '';
  // Sends the same cookie each time, so a change from 200 to 403 can come only from the new
  // sharing setting.
  const visit = async () => (await fetch(address, { headers: { Cookie } })).status;
  expect(await visit()).toBe(200);
  await call('PUT', access, { visibility: 'private' }, anna);
  expect(await visit()).toBe(403);
  // The next tests open this app without any cookie, so it has to be reachable by link again.
  await call('PUT', access, { visibility: 'link', password: null }, anna);
});

test('in a browser an app has nothing of the site on which it runs, and frames none of ours; on phones it keeps what it knows', async () => {
  const address = url('/apps/view/a3000000-0000-4000-8000-000000000006/');
  const policyFor = async (agent: string) => {
    const { ok, headers } = await fetch(address, { headers: { 'User-Agent': agent } });
    // Gives false for a refused page and null for a missing header, so the null expected for the
    // phone also proves that the page opened.
    return ok && headers.get('Content-Security-Policy');
  };
  // The "wv" mark is how an Android WebView names itself; without it the same string reads as
  // ordinary Chrome.
  const phone = 'Mozilla/5.0 (Linux; Android 15; Pixel 9; wv) AppleWebKit/537.36 Chrome/140.0.0.0 Mobile';
  expect(await policyFor(phone)).toBeNull();
  expect(await policyFor(phone.replace('; wv', ''))).toMatch(/^sandbox (?!.*same-origin)/);
  const { headers } = await fetch(new URL('/', address), { headers: { Accept: 'text/html' } });
  expect(headers.get('Content-Security-Policy')).toMatch(/^frame-ancestors 'none'; frame-src 'self' /);
});

test.each([
  ['that everybody may open', '06/notes.html'],
  ['for chosen friends', '15/'],
])(
  'a browser that follows the link of an app %s gets our own page around it, without the ticket',
  async (_, end) => {
    // The ending completes the id: "15/" gives an address that ends in 000000000015/.
    const address = url(`/apps/view/a3000000-0000-4000-8000-0000000000${end}`);
    const answer = await fetch(`${address}?duriv_access=1`, {
      headers: { 'Sec-Fetch-Dest': 'document' },
      redirect: 'manual',
    });
    expect(answer.headers.get('Location')).toBe(`/app-run?url=${encodeURIComponent(address)}`);
  },
);

test('a private app opens for friends in the chat where it was built', async () => {
  const [anna, ben] = await Promise.all([signIn(), signIn('ben@example.com')]);
  const app = '00000000-0000-4000-8000-000000000001';
  await call('PUT', `/share-access/app/a1${app.slice(2)}`, { visibility: 'private' }, anna);
  const open = async () =>
    (await call('POST', '/apps/open', { url: url(`/apps/view/a3${app.slice(2)}/`) }, ben)).status;
  expect(await open()).toBe(403);
  await call('POST', `/conversations/${SEEDED_CHATS.steps}/members`, { user_ids: [BEN] }, anna);
  expect(await open()).toBe(200);
});
