/*
 * Checks that a request's Host header decides the addresses in its answer, and that foreign names
 * are turned away.
 */
import { get, type IncomingMessage } from 'node:http';
import { json } from 'node:stream/consumers';
import { serviceForTests } from '../testing/serviceForTests';

const { signIn, url } = serviceForTests();

type App = { title: string; token: string; app_url: string; site_url?: string };

/** fetch doesn't let tests set the Host header. */
const ask = (headers: Record<string, string>) =>
  new Promise<IncomingMessage>((resolve) => get(url('/apps'), { headers }, resolve));

test.each([
  ['a browser', 'localhost:PORT', ['http://localhost:PORT', 'http://tides.localhost:PORT/']],
  ['an emulator', '10.0.2.2:PORT', ['http://10.0.2.2:PORT', 'http://10.0.2.2:PORT/api/apps/view/APP/']],
])('addresses in answers lead back here for %s', async (_, host, expected) => {
  // The port is known only at run time. It replaces `PORT` in the Host header, and the addresses
  // found get `PORT` back before they are compared.
  const { port } = new URL(url('/'));
  const headers = { Authorization: `Bearer ${await signIn()}`, Host: host.replace('PORT', port) };
  const apps = (await json(await ask(headers))) as App[];
  const tides = apps.find(({ title }) => title === 'Tide table');
  const found = [new URL(tides?.app_url ?? '').origin, tides?.site_url];
  expect(found.map((one) => one?.replace(port, 'PORT').replace(tides?.token ?? '', 'APP'))).toEqual(expected);
});

test('a page on the web whose name leads to this machine gets nothing', async () => {
  // Signed in as above, so the name alone causes the refusal.
  const answer = await ask({ Authorization: `Bearer ${await signIn()}`, Host: 'evil.example' });
  // `resume` discards the body, since an unread one would keep the connection busy.
  expect(answer.resume().statusCode).toBe(403);
});
