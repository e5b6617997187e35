/*
 * Runs `request` and its token handling against a test service that is told which answers to give,
 * and checks what the caller, the session and the user get to see. Before each test the service is
 * reset, the modules are loaded afresh and an account signs in. Tests reach the code through
 * `modules`, so that requests, session and tokens come from one load and share its state. Faults
 * are set with `service.fail` before the call, and where timing matters, `service.asked` tells
 * when a path was reached.
 */
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import type { RequestOptions } from './request';

fastTime();
const service = liveService();
let modules: ReturnType<typeof load>;

/**
 * Each call gives a separate copy of the modules with its own `refreshing` and `invalidated`. They
 * are required after the same reset because they must share one session; a normal import at the
 * top would bind to another copy.
 */
function load() {
  jest.resetModules();
  return {
    ...(require('./request') as typeof import('./request')),
    ...(require('./apiError') as typeof import('./apiError')),
    ...(require('@/api/session/session') as typeof import('@/api/session/session')),
    ...(require('./tokens/tokenLifecycle') as typeof import('./tokens/tokenLifecycle')),
    ...(require('./gates/gateRequesters') as typeof import('./gates/gateRequesters')),
    ...(require('@/api/origins/apiOrigins') as typeof import('@/api/origins/apiOrigins')),
    ...(require('@/api/endpoints/account/accountDetails') as typeof import('@/api/endpoints/account/accountDetails')),
  };
}

/**
 * The login is anonymous, so it carries no old token and a 401 wouldn't start a refresh.
 */
async function signIn(account = 'anna@example.com') {
  const { request, session } = modules;
  const answer = (await request('/login-with-password', {
    method: 'POST',
    body: { account, password: 'password1' },
    anonymous: true,
  })) as { user: { id: string }; access_token: string; refresh_token: string };
  await session.setAuth(answer.user, answer.access_token, answer.refresh_token);
  // Clears `invalidated`; while that is set, `invalidateAuth` returns without signing anybody out.
  modules.markAuthValid();
}

/**
 * Turns the expected failure into a value. The error for an unexpected success isn't caught by the
 * second handler, since both belong to the same `then`, so it fails the test.
 */
const errorOf = (call: Promise<unknown>) =>
  call.then(
    () => Promise.reject(new Error('The call should have failed')),
    (error: unknown) => error,
  );

beforeEach(async () => {
  await service.reset();
  modules = load();
  await signIn();
});

describe('tokens', () => {
  // The three calls hold the same access token, so each gets past the check in `replaceToken`, and
  // `doRefresh` hands them the one promise in `refreshing`.
  test('requests that are refused together wait for one new token and are repeated', async () => {
    const { request, session } = modules;
    const before = session.getRefreshToken();
    // Delays the new tokens until all three requests were refused.
    await service.fail(
      { path: '/me/profile', status: 401, times: 3 },
      { path: '/auth/refresh', delayMs: 200 },
    );
    // A refresh token works once: a second refresh would end the session.
    const answers = await Promise.all([1, 2, 3].map(() => request('/me/profile')));
    expect(answers).toHaveLength(3);
    expect(session.getRefreshToken()).not.toBe(before);
  });

  // The 401 for `/friends` comes 300 ms later, when the access token has already changed, so
  // `replaceToken` skips the refresh. The listener is added after the sign-in, whose own event
  // therefore isn't counted.
  test('a request refused with the old token uses the new one, without another refresh', async () => {
    const renewed = jest.fn();
    modules.subscribeAccessToken(renewed);
    await service.fail({ path: '/me/profile', status: 401 }, { path: '/friends', status: 401, delayMs: 300 });
    await Promise.all(['/me/profile', '/friends'].map((path) => modules.request(path)));
    expect(renewed).toHaveBeenCalledTimes(1);
  });

  // In the first case the old origin would take 20 s, longer than the 15 s limit of a refresh, so
  // the tokens must come from the second one. In the second case the new origin answers 401 first,
  // but `askForTokens` waits while the other request is pending and takes its tokens after 300 ms.
  test.each([
    ['the next one gives the new token', 20_000, {}],
    ['its answer counts, though the next one no longer knows the token', 300, { status: 401 }],
  ])('the origin changes while the token is refreshed: %s', async (_, delayMs, next) => {
    const { request, session, setApiBaseUrl } = modules;
    const before = session.getRefreshToken();
    await service.fail(
      { path: '/me/profile', status: 401 },
      { path: '/auth/refresh', delayMs },
      { path: '/auth/refresh', ...next },
    );
    const started = Date.now();
    const renewal = service.asked('/auth/refresh');
    const profile = request('/me/profile');
    // The origin may change only once the first refresh is on its way; otherwise just one server
    // would be asked.
    await renewal;
    setApiBaseUrl(service.origins().mainland);
    expect(await profile).toMatchObject({ success: true });
    expect(session.getRefreshToken()).not.toBe(before);
    expect(Date.now() - started).toBeLessThan(15_000);
  });

  test.each([200, 401])(
    'a refresh answered with %i doesn’t replace newer tokens of a changed password',
    async (status) => {
      const { request, session, adoptTokens } = modules;
      const [before, user] = [session.getRefreshToken(), session.getUser()];
      await signIn();
      const ofPassword = [session.getAccessToken() ?? '', session.getRefreshToken() ?? ''] as const;
      // Puts the earlier tokens back, so that the next request is refused and starts a refresh
      // with `before`, while the newer pair is kept for `adoptTokens`.
      if (user && before) await session.setAuth(user, 'old', before);

      await service.fail({ path: '/auth/refresh', delayMs: 300, ...(status === 401 && { status }) });
      const renewal = service.asked('/auth/refresh');
      const call = request('/me/profile');
      await renewal;
      // The newer tokens arrive during the 300 ms of the refresh. `refreshTokens` then finds
      // another refresh token in the session and returns for the same user, neither storing its
      // own result after a 200 nor signing out after a 401.
      await adoptTokens(...ofPassword);
      expect(await call).toMatchObject({ user });
      expect(session.getRefreshToken()).toBe(ofPassword[1]);
    },
  );

  test('requests made while the password is being changed don’t sign the user out', async () => {
    const { request, accountCalls } = modules;
    await service.fail({ path: '/me/password', drop: 1 }, { path: '/login-with-password', delayMs: 500 });
    const isTaken = service.asked('/login-with-password');
    const changing = accountCalls.setPassword('password1', 'password1');
    // The login is held for 500 ms, so the profile request below starts before the change of
    // password has its new tokens.
    await isTaken;
    expect(await request('/me/profile')).toMatchObject({ success: true });
    await changing;
  });

  test('several browser windows with the same tokens stay signed in', async () => {
    const { session } = modules;
    const user = session.getUser() ?? { id: '' };
    const [access, refresh] = [session.getAccessToken() ?? '', session.getRefreshToken() ?? ''];
    // Separate loads act as windows: `refreshing` isn't shared between them, so the first two
    // really do refresh at the same time with the same token. `asleep` follows after two rounds by
    // the others.
    const windows = [load(), load(), load()];
    for (const window of windows) await window.session.setAuth(user, access, refresh);
    const [first, second, asleep] = windows;
    await Promise.all([first?.doRefresh(), second?.doRefresh()]);
    await first?.doRefresh();
    await asleep?.doRefresh();
    for (const window of windows) expect(await window.request('/me/profile')).toMatchObject({ user });
  });

  // The first 401 leads to a refresh and a repeat. The second finds 'refresh' among the earlier
  // repeats, so the server's own message reaches the caller.
  test('a request that is refused again after the refresh fails', async () => {
    await service.fail({ path: '/me/profile', status: 401, times: 2, body: { detail: 'Not yours' } });
    expect(await errorOf(modules.request('/me/profile'))).toMatchObject({
      status: 401,
      message: 'Not yours',
    });
  });

  // The first call clears the session. The second has no refresh token left and would report
  // `missing_refresh_token`, but `invalidated` is already set, so there is no second event.
  test('a refused refresh token ends the session, once', async () => {
    const { request, session, subscribeAuthInvalidated } = modules;
    const ended = jest.fn();
    subscribeAuthInvalidated(ended);
    await service.fail(
      { path: '/me/profile', status: 401, times: 2 },
      { path: '/auth/refresh', status: 401 },
    );
    for (const _ of [1, 2]) {
      expect(await errorOf(request('/me/profile'))).toMatchObject({
        status: 401,
        message: 'Session expired',
      });
    }
    expect(ended.mock.calls).toEqual([['refresh_rejected']]);
    expect(session.getUser()).toBeNull();
  });

  // A 403 counts as a refusal of the token only if its body is a JSON object with `detail`; the
  // plain text of a proxy doesn't, so the user stays signed in.
  test.each([
    ['server trouble', 500, { detail: 'Down' }],
    ['a proxy that refuses', 403, 'Forbidden'],
  ])('%s doesn’t end the session', async (_, status, body) => {
    await service.fail({ path: '/me/profile', status: 401 }, { path: '/auth/refresh', status, body });
    const error = await errorOf(modules.request('/me/profile'));
    expect(error).toMatchObject({ status, message: `Token refresh failed (${status})` });
    expect(modules.session.getUser()).not.toBeNull();
  });
});

describe('another account signs in while a call is under way', () => {
  // The `ownerId` has to be the id of the account from `signIn`: with another one, `request` would
  // fail with the same error before sending anything.
  test.each<[string, RequestOptions, number]>([
    ['its answer is dropped', { ownerId: 'a0000000-0000-4000-8000-000000000001' }, 200],
    ['it is not repeated with the new token', { method: 'POST' }, 401],
    ['nor after a question to the user', { method: 'POST' }, 403],
  ])('%s', async (_, options, status) => {
    const { request, session, installPhoneAsker } = modules;
    const signInOther = () => session.setAuth({ id: 'other' }, 'access', session.getRefreshToken() ?? '');
    installPhoneAsker({
      owed: () => true,
      request: async () => {
        await signInOther();
        return true;
      },
    });
    await service.fail({ path: '/notes', status, body: { detail: { code: 'PHONE_VERIFICATION_REQUIRED' } } });
    const call = errorOf(request('/notes', options));
    // With 403 the account changes inside the phone question instead, so that the check after the
    // user's reply is the one tested.
    if (status !== 403) await signInOther();
    expect(await call).toMatchObject({ status: 401, message: 'Session changed' });
  });
});

describe('the server asks for consent or a phone number', () => {
  const asked = jest.fn();
  // Runs after the outer `beforeEach`, so the requesters are installed in the modules just loaded.
  // Both agree at once, which makes `request` try again.
  beforeEach(() => {
    asked.mockReset();
    const answer = (gate: string) => async (force: boolean) => {
      asked(gate, force);
      return true;
    };
    modules.installAiDataConsentRequester(answer('consent'));
    modules.installPhoneAsker({ owed: () => true, request: answer('phone') });
  });

  const CONSENT = 'AI_DATA_CONSENT_REQUIRED';
  const PHONE = 'PHONE_VERIFICATION_REQUIRED';

  // The codes are sent in this order, then 'done'. In the first case the phone question leads to a
  // second attempt, the consent to a third, which succeeds. A reason that was already used isn't
  // asked about again, so its code becomes the outcome.
  test.each([
    ['both, one after the other', 'POST', '/notes', [PHONE, CONSENT], ['phone', 'consent'], 'done'],
    ['consent again after it was given', 'POST', '/notes', [CONSENT, CONSENT], ['consent'], CONSENT],
    ['consent for reading', 'GET', '/notes', [CONSENT], ['consent'], 'done'],
    ['a phone number for reading', 'GET', '/notes', [PHONE], [], PHONE],
    ['a phone number for verifying one', 'POST', '/me/contact-change/1/verify', [PHONE], [], PHONE],
    ['consent for the consent itself', 'PUT', '/me/ai-data-consent', [CONSENT], [], CONSENT],
  ])('%s', async (_, method, path, refusals, gates, outcome) => {
    await service.fail(...refusals.map((code) => ({ path, status: 403, body: { detail: { code } } })), {
      path,
      status: 200,
      body: 'done',
    });
    const result = await modules
      .request(path, { method })
      .catch((error: unknown) => modules.apiErrorCode(error));
    expect(result).toBe(outcome);
    expect(asked.mock.calls).toEqual(gates.map((gate) => [gate, true]));
  });
});

// `Retry-After` counts for 429, and for 409 only with CONVERSATION_MOVING. A date gives NaN as a
// number and is dropped. The queue header supplies a code only if the body has none, so BUSY
// stays.
test.each<[string, number, Record<string, string>, unknown, Record<string, unknown>]>([
  ['text', 404, {}, { detail: 'Gone' }, { message: 'Gone', code: null }],
  [
    'record',
    400,
    {},
    { detail: { code: 'C', message: 'M', title: 'T' } },
    { message: 'M', code: 'C', title: 'T' },
  ],
  ['code only', 400, {}, { detail: { code: 'C' } }, { message: 'Request failed (400)', code: 'C' }],
  ['not JSON in an object', 500, {}, 'Bad gateway', { message: 'Bad gateway' }],
  ['too many calls', 429, { 'Retry-After': '12' }, {}, { retryAfter: 12 }],
  [
    'a date to wait for',
    429,
    { 'Retry-After': 'Wed, 21 Oct 2026 07:28:00 GMT' },
    {},
    { retryAfter: undefined },
  ],
  ['queued', 409, { 'X-QEL-Queue': 'next-turn' }, {}, { code: 'QUEUE_NEXT_TURN' }],
  ['queued with a code', 409, { 'X-QEL-Queue': 'next-turn' }, { code: 'BUSY' }, { code: 'BUSY' }],
  ['moving', 409, { 'Retry-After': '4' }, { code: 'CONVERSATION_MOVING' }, { retryAfter: 4 }],
  ['busy', 409, { 'Retry-After': '4' }, { code: 'BUSY' }, { retryAfter: undefined }],
])('an error answer says why: %s', async (_, status, headers, body, expected) => {
  await service.fail({ path: '/notes', status, headers, body });
  const error = await errorOf(modules.request('/notes'));
  expect(error).toBeInstanceOf(modules.ApiError);
  expect(error).toMatchObject({ status, responseBody: body, ...expected });
});

test('a pending GET request moves to the new origin', async () => {
  const failed = jest.fn();
  modules.setNetworkFailureHandler(failed);
  await service.fail({ path: '/me/profile', delayMs: 20_000 });
  const startedAt = Date.now();
  const profile = modules.request('/me/profile');
  // `request` has subscribed to the route before its first `await`, so a change right after the
  // call already reaches it. The repeat comes before any failure is reported.
  modules.setApiBaseUrl(service.origins().mainland);
  expect(await profile).toMatchObject({ success: true });
  expect(Date.now() - startedAt).toBeLessThan(15_000);
  expect(failed).not.toHaveBeenCalled();
});

function stoppedAfter(ms: number): AbortSignal {
  const source = new AbortController();
  setTimeout(() => source.abort(), ms);
  return source.signal;
}

// The options are functions so that the timer of `stoppedAfter` starts inside the test, not when
// the table is built. The last column counts reported network failures: a cancellation by the
// caller is none.
test.each<[string, object, () => RequestOptions, RegExp, number]>([
  ['too slow', { delayMs: 500 }, () => ({ timeoutMs: 30 }), /^Request timed out$/, 1],
  ['cut off', { drop: true }, () => ({}), /^Network error: ./, 1],
  ['cut off in the middle', { drop: 20 }, () => ({}), /^Network error: ./, 1],
  ['cancelled', { delayMs: 500 }, () => ({ signal: stoppedAfter(30) }), /^Request cancelled$/, 0],
])('no answer: %s', async (_, fault, options, message, reports) => {
  const failed = jest.fn();
  modules.setNetworkFailureHandler(failed);
  await service.fail({ path: '/me/profile', ...fault });
  const error = await errorOf(modules.request('/me/profile', options()));
  expect(error).toMatchObject({ status: 0, message: expect.stringMatching(message) });
  expect(failed).toHaveBeenCalledTimes(reports);
});

test('an answer that broke off fails, though Android returns its beginning', async () => {
  const headers = { 'Content-Type': 'application/json' };
  // The cut text can't be parsed, so `parsedBody` returns it unchanged. Together with the status
  // 200 and the JSON content type, this shows `request` that the answer broke off; without that
  // type it would pass as plain text.
  jest.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('{"user":{"na', { headers }));
  const error = await errorOf(modules.request('/me/profile'));
  expect(error).toMatchObject({ status: 0, message: expect.stringMatching(/^Network error/) });
});
