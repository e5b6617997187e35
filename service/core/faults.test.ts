/*
 * Checks the `/dev` fault switches through real requests, each fault being used up by the requests
 * that follow it.
 */
import { serviceForTests } from '../testing/serviceForTests';

const { call, url } = serviceForTests();

test('the next calls of a path fail as asked, then it works again', async () => {
  await call('POST', '/dev/fail', {
    path: '/sta*',
    method: 'GET',
    times: 2,
    status: 429,
    headers: { 'Retry-After': '7' },
    body: { detail: 'Slow down' },
  });

  // `/health` doesn't match `/sta*`, so it neither fails nor uses up one of the two times.
  expect((await call('GET', '/health')).status).toBe(200);
  const refused = await call('GET', '/status');
  expect([refused.status, refused.headers.get('Retry-After'), refused.body]).toEqual([
    429,
    '7',
    { detail: 'Slow down' },
  ]);
  expect((await call('GET', '/status')).status).toBe(429);
  expect((await call('GET', '/status')).status).toBe(200);
});

test('connections break when asked: at once, or in the middle of an answer', async () => {
  await call('POST', '/dev/fail', { path: '/status', drop: true });
  await expect(fetch(url('/status'))).rejects.toThrow();

  // Now the headers and the first bytes get through, so `fetch` succeeds and only reading the body
  // fails.
  await call('POST', '/dev/fail', { path: '/status', drop: 5 });
  const answer = await fetch(url('/status'));
  await expect(answer.text()).rejects.toThrow();

  await call('POST', '/dev/origin', { port: 'international', up: false });
  await expect(fetch(url('/status'))).rejects.toThrow();
  // Gets through although the port is down, because `/dev/` paths skip that check.
  await call('POST', '/dev/origin', { port: 'international', up: true });
  expect((await call('GET', '/status')).status).toBe(200);
});
