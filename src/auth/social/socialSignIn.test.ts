/*
 * Runs the WeChat and Google sign-ins against simulated device services, whose functions are
 * replaced to force an answer or an error. The tests cover cancelling, failing and a missing
 * configuration. The WeChat service is a shared object, so its changes are undone after each test.
 */
import { GOOGLE_STATUS, googleService } from '@test/platform/accounts/googleAccount';
import { weChatOnDevice } from '@test/platform/accounts/weChatApp';
import { setAppPhase } from '@test/platform/system/appState';
import { config } from '@/config';
import { isWeChatCallback } from './weChatCallback';
import { wechatErrorMessage, wechatSignIn } from './weChatSignIn';

/**
 * The error carries its `code` as a property, which is where the Google sign-in looks for the
 * cause.
 */
const failing = (code: string) => async () => {
  throw Object.assign(new Error('Failed'), { code });
};

describe('WeChat', () => {
  const cancelled = { name: 'SocialCancelled' };
  const answers = weChatOnDevice.authorize;
  afterEach(() => {
    weChatOnDevice.authorize = answers;
    weChatOnDevice.configured = true;
    jest.useRealTimers();
  });

  test('refuses a code that belongs to another request', async () => {
    await expect(wechatSignIn()).resolves.toBe('wechat-code');
    // A code does arrive here, but its `state` is not that of the request, so the sign-in must
    // fail.
    weChatOnDevice.authorize = async () => ({ code: 'stolen', state: 'other' });
    await expect(wechatSignIn()).rejects.toMatchObject({ reason: 'failed' });
  });

  test('counts as cancelled if the user refuses in WeChat or returns without an answer', async () => {
    weChatOnDevice.authorize = failing('ERR_WECHAT_DENIED');
    await expect(wechatSignIn()).rejects.toMatchObject(cancelled);

    jest.useFakeTimers();
    // This promise never settles, so the sign-in can only end through the return to the app.
    weChatOnDevice.authorize = () => new Promise(() => {});
    // The expectation is attached before the clock moves, so the rejection already has a handler
    // when it comes.
    const signingIn = expect(wechatSignIn()).rejects.toMatchObject(cancelled);
    for (const phase of ['background', 'active', 'background'] as const) setAppPhase(phase);
    jest.advanceTimersByTime(5000);
    setAppPhase('active');
    // The app was active twice, but only one timer may be waiting now. The 2500 ms below are
    // enough for it to end the sign-in.
    expect(jest.getTimerCount()).toBe(1);
    jest.advanceTimersByTime(2500);
    await signingIn;
  });

  test('a build without WeChat says so', async () => {
    weChatOnDevice.configured = false;
    const error = await wechatSignIn().catch((reason) => reason);
    expect(wechatErrorMessage(error)).toMatch(/^WeChat sign-in isn't available/);
  });

  // "/wx" must be a whole path segment, so "/wxyz" does not count, and neither does the same path
  // on another host.
  test.each([
    ['wx0123456789abcdef://oauth?code=1', true],
    ['/wx?code=1', true],
    [`${config.webOrigin}/wx/app`, true],
    ['/wxyz', false],
    ['https://evil.example/wx?code=1', false],
  ])('%s comes from WeChat: %s', (address, isCallback) => {
    expect(isWeChatCallback(address)).toBe(isCallback);
  });
});

describe('Google', () => {
  let google: typeof import('./googleSignIn');
  beforeAll(() => {
    // The module reads the client ID once, while it loads. A static import would run before this
    // assignment, so the module is required afterwards.
    config.googleWebClientId = 'client';
    google = require('./googleSignIn');
  });

  test('asks again whether Google works on the phone only after an unclear answer', async () => {
    googleService.usable = failing('TIMEOUT');
    expect(await google.googleAvailable()).toBe(true);
    googleService.usable = failing(GOOGLE_STATUS.noPlayServices);
    expect(await google.googleAvailable()).toBe(false);
    // The check would succeed now, but the false from the call before is kept, so the answer stays
    // false. The earlier `TIMEOUT` was not kept, which is why that second call checked again.
    googleService.usable = async () => true;
    expect(await google.googleAvailable()).toBe(false);
  });

  test('tells cancelling from failing', async () => {
    expect(await google.googleSignIn()).toBe('google-token');
    googleService.signIn = failing(GOOGLE_STATUS.inProgress);
    await expect(google.googleSignIn()).rejects.toMatchObject({ name: 'SocialCancelled' });
    // Code 7 is no cancellation, so the error arrives with its code and gets the text for network
    // trouble.
    googleService.signIn = failing('7');
    const error = await google.googleSignIn().catch((reason) => reason);
    expect(google.googleErrorMessage(error)).toBe("Can't reach Google on this network");
  });
});
