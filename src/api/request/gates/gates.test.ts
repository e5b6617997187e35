/*
 * Tests the questions that stand before an action: the human check before a code is sent, and the
 * phone and consent questions before data goes to the AI. Each test starts with a reset service
 * and newly loaded modules, because installed requesters live in module variables and would
 * otherwise reach the next test. The tests script the server's answers, install requesters of
 * their own, and then look at the rejection or the order of calls.
 */
import { liveService } from '@test/liveService';
import type { HumanCheckResult } from '@/api/endpoints/account/humanCheck';

const service = liveService();
let modules: ReturnType<typeof load>;

function load() {
  // The `require` calls below then build new instances that share one registry. So
  // `modules.ApiError` is the same class that the gates throw; one from an earlier load would fail
  // `instanceof`.
  jest.resetModules();
  return {
    ...(require('@/api/endpoints/account/humanCheck') as typeof import('@/api/endpoints/account/humanCheck')),
    ...(require('./aiDataGate') as typeof import('./aiDataGate')),
    ...(require('./gateRequesters') as typeof import('./gateRequesters')),
    ...(require('@/api/request/apiError') as typeof import('@/api/request/apiError')),
  };
}

beforeEach(async () => {
  await service.reset();
  modules = load();
});

describe('human check before a code is sent', () => {
  const required = { path: '/human-check/config', status: 200, body: { required: true }, times: 9 };
  // Builds the error only when called, because `modules` is still undefined while the `describe`
  // body runs.
  const refusal = (message: string) => new modules.ApiError(403, message);

  test.each<[string, HumanCheckResult[], object]>([
    ['nobody can show it', [], { status: 503, message: 'human_check_unavailable' }],
    ['dismissed', [{ code: 'human_check_cancelled' }], { status: 400, message: 'human_check_cancelled' }],
  ])('%s: no code', async (_, results, error) => {
    await service.fail(required);
    // Runs zero times for the first row, so no requester is installed there.
    for (const result of results) modules.installHumanCheckRequester(async () => result);
    const send = jest.fn();
    await expect(modules.withHumanToken(send)).rejects.toMatchObject({ ...error, code: null });
    expect(send).not.toHaveBeenCalled();
  });

  test('a token that has run out is replaced once', async () => {
    await service.fail(required);
    let checks = 0;
    modules.installHumanCheckRequester(async () => ({ token: `token ${++checks}` }));
    // Refuses whatever token it gets, so its calls show the limit: a second token is fetched, but
    // no third.
    const send = jest.fn(async (_token: string) => Promise.reject(refusal('human_check_expired')));
    await expect(modules.withHumanToken(send)).rejects.toMatchObject({ status: 403 });
    expect(send.mock.calls).toEqual([['token 1'], ['token 2']]);
  });

  test.each([
    ['not needed', { status: 200, body: { required: false } }, [false, false]],
    ['unknown to the server', { status: 404 }, [false, false]],
    ['not to be found out: needed, until the server says more', { status: 500 }, [true, false]],
  ])('%s', async (_, answer, needed) => {
    await service.fail({ path: '/human-check/config', ...answer });
    // Contradicts the first answer. After `required: false` or a 404 the result must stay false,
    // so that answer was kept; after the 500 the server's new false must count, so the failure
    // wasn't.
    await service.fail({
      path: '/human-check/config',
      status: 200,
      body: { required: answer.status !== 500 },
    });
    expect([await modules.humanCheckRequired(false), await modules.humanCheckRequired(false)]).toEqual(
      needed,
    );
  });

  test('the screen on top asks, one question at a time', async () => {
    const asked: string[] = [];
    const asker = (name: string) => async (reason: string) => {
      asked.push(`${name} ${reason}`);
      // Gives way in the middle of a question: if the second one didn't wait, its entry would come
      // before this one's "done".
      await new Promise(setImmediate);
      asked.push(`${name} done`);
      return { token: name };
    };
    const leave = modules.installHumanCheckRequester(asker('screen'));
    // Installed last, yet not asked first: 'root' ranks below the screen and gets its turn only
    // after `leave`.
    modules.installHumanCheckRequester(asker('root'), 'root');
    await Promise.all([modules.requestHumanCheck('a'), modules.requestHumanCheck('b')]);
    leave();
    await modules.requestHumanCheck('c');
    expect(asked).toEqual(['screen a', 'screen done', 'screen b', 'screen done', 'root c', 'root done']);
  });
});

describe('actions that hand data to the AI', () => {
  test.each([
    ['phone refused', false, true, 'PHONE_VERIFICATION_REQUIRED'],
    ['consent refused', true, false, 'AI_DATA_CONSENT_REQUIRED'],
  ])('%s', async (_, phone, consent, code) => {
    modules.installPhoneAsker({ owed: () => true, request: async () => phone });
    modules.installAiDataConsentRequester(async () => consent);
    await expect(modules.requireAiDataConsentForAction()).rejects.toMatchObject({ status: 403, code });
  });

  test('without screens to ask, only a missing consent stops them', async () => {
    // Without requesters, the phone question counts as passed and the consent question as
    // declined, so the code must be that of the consent.
    await expect(modules.requireAiDataConsentForAction()).rejects.toMatchObject({
      code: 'AI_DATA_CONSENT_REQUIRED',
    });
    const older = modules.installAiDataConsentRequester(async () => false);
    modules.installAiDataConsentRequester(async () => true);
    // Removes a requester only while it is still the installed one. The newer one has replaced it,
    // so it stays and the next line passes.
    older();
    await modules.requireAiDataConsentForAction();
  });
});
