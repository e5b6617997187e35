/*
 * Checks who holds control of a computer as requests for it follow one another: a takeover
 * replaces the earlier holder, and going offline ends the hold.
 */
import { serviceForTests } from '../../testing/serviceForTests';

const { call, signIn } = serviceForTests();

test('who takes a computer over has it, and the one before learns of it with the next step', async () => {
  const token = await signIn();
  const act = async (body: object) => {
    const answer = await call('POST', '/session/local-devices/device-windows/screen', body, token);
    return answer.body;
  };
  // takeover lets the second prepare succeed while the first lease still runs.
  const take = { action: 'prepare', takeover: true, image: false };
  const type = (id: unknown) => act({ action: 'type', text: 'a', control_session_id: id });
  const first = (await act(take)).control_session_id;
  const second = (await act(take)).control_session_id;
  // The second prepare made a lease with a new id, so the first id no longer matches it.
  expect(await type(first)).toEqual({ detail: { code: 'HUMAN_CONTROL_ACTIVE' } });
  expect(await type(second)).toMatchObject({ ok: true });
});

test('a computer that went offline is free when it comes back', async () => {
  const token = await signIn();
  const control = () =>
    call('POST', '/session/local-devices/device-mac/screen', { action: 'prepare', image: false }, token);
  const put = (online: boolean) => call('POST', '/dev/computer', { device: 'device-mac', online });

  expect((await control()).status).toBe(200);
  // Without takeover a running lease refuses even the account that holds it.
  expect((await control()).status).toBe(409);
  // Going offline ends the lease, and coming back doesn't restore it.
  await put(false);
  await put(true);
  expect((await control()).status).toBe(200);
});
