/*
 * Checks the preview in the list of chats through the real routes: it uploads a file, sends it
 * with nothing but a quote, and reads the list.
 */
import { serviceForTests } from '../testing/serviceForTests';
import { SEEDED_ROOMS } from './state';

const { call, signIn, url } = serviceForTests();

test('the list of chats names a file that came without words', async () => {
  const token = await signIn();
  const path = `/rooms/${SEEDED_ROOMS.ben}`;
  const body = new FormData();
  body.append('file', new File(['x'], 'tent.jpg', { type: 'image/jpeg' }));
  const headers = { Authorization: `Bearer ${token}` };
  // Calls fetch directly because the body is a form; fetch adds the content type with its
  // boundary.
  const { id } = await (await fetch(url(`${path}/attachments`), { method: 'POST', headers, body })).json();
  // The quote has text of its own, which must not count as words of the message.
  const content = '<qelreply>{"mid":"1","name":"Ben","text":"Which one?"}</qelreply>';
  const message = { content, attachments: [id], client_message_id: crypto.randomUUID() };
  await call('POST', `${path}/messages`, message, token);
  const { threads } = (await call('GET', '/threads', undefined, token)).body as { threads: { id: string }[] };
  expect(threads.find((thread) => thread.id === SEEDED_ROOMS.ben)).toMatchObject({ last_msg: 'tent.jpg' });
});
