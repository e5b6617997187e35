/*
 * Tests how the app chooses between its two origins, against a local service and with a fake
 * clock. `start` loads new modules, restores the stored origin and waits for the first probe. A
 * test then changes the service, lets time pass so that another probe is allowed, triggers one and
 * waits for it with `probeEnds`.
 */
import { liveService } from '@test/liveService';
import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';

const service = liveService();
let modules: ReturnType<typeof load>;

/**
 * The origin, the failure count and the running probe are module variables, so a restart of the
 * app means new modules. They are required together after the reset and so share one state.
 */
function load() {
  jest.resetModules();
  return {
    ...(require('./originProber') as typeof import('./originProber')),
    ...(require('./apiOrigins') as typeof import('./apiOrigins')),
    ...(require('./networkHints') as typeof import('./networkHints')),
    ...(require('@test/platform/system/appState') as typeof import('@test/platform/system/appState')),
    ...(require('@test/platform/network/network') as typeof import('@test/platform/network/network')),
    ...(require('@/api/session/session') as typeof import('@/api/session/session')),
  };
}

async function start() {
  modules = load();
  await modules.restoreApiOrigin();
  await probeEnds();
}

/**
 * Joins a running probe. Without one, it starts a probe only if the last is ten minutes old, and
 * otherwise resolves at once.
 */
const probeEnds = () => modules.probeApiOrigin();
const pass = (ms: number) => jest.advanceTimersByTime(ms);
const MINUTE = 60_000;

const origin = () => (modules.apiBaseUrl() === service.origins().mainland ? 'mainland' : 'international');

beforeEach(async () => {
  // These stay real so that promises and requests can finish while the clock stands still.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  resetKeyValueStorage();
  await service.reset();
});
afterEach(() => jest.useRealTimers());

test('the app leaves an origin that is down, remembers it, and returns when it is back', async () => {
  await start();
  expect(origin()).toBe('international');

  await service.setOrigin('international', false);
  pass(MINUTE);
  modules.reportNetworkFailure();
  await probeEnds();
  expect(origin()).toBe('mainland');
  expect(storedTexts()['qel.apiOrigin.v1']).toBe(service.origins().mainland);

  // Drops the old modules' planned probe, which could otherwise still fire after the restart.
  jest.clearAllTimers();
  modules = load();
  await modules.restoreApiOrigin();
  expect(origin()).toBe('mainland');
  await probeEnds();

  await service.setOrigin('international', true);
  // Away from home the next probe is planned soon, and its timer fires within this minute;
  // `probeEnds` alone wouldn't start one yet.
  pass(MINUTE);
  await probeEnds();
  expect(origin()).toBe('international');
});

test('outside mainland China, three failures in a row end the use of the mainland origin for ten minutes', async () => {
  await service.setOrigin('international', false);
  await start();
  expect(origin()).toBe('mainland');

  modules.reportNetworkFailure();
  modules.reportNetworkFailure();
  // The success sets the count from 2 back to 0, so the next two failures only reach 2, and the
  // one after them switches.
  modules.reportNetworkSuccess();
  modules.reportNetworkFailure();
  modules.reportNetworkFailure();
  expect(origin()).toBe('mainland');
  modules.reportNetworkFailure();
  expect(origin()).toBe('international');

  pass(MINUTE);
  modules.reportNetworkFailure();
  await probeEnds();
  expect(origin()).toBe('international');
  pass(MINUTE);
  // A changed network lifts the ten-minute block early, after only two minutes.
  modules.setNetwork({ type: 'cellular' });
  await probeEnds();
  expect(origin()).toBe('mainland');
});

test('in mainland China the mainland origin is used, unless the server forbids it', async () => {
  await service.setHealth({ net: 'cn' });
  await start();
  expect([origin(), modules.networkHint(), modules.mainlandNetwork()]).toEqual(['mainland', 'cn', true]);

  await service.setHealth({ net: 'cn', app_api_cn: false });
  pass(10 * MINUTE);
  await probeEnds();
  expect(origin()).toBe('international');
  expect(storedTexts()['qel.appApiCn.v1']).toBe('0');
});

test('an origin that refuses the token for pictures is left', async () => {
  await start();
  await modules.session.setAuth({ id: 'u' }, 'token', 'refresh');
  const asked = globalThis.fetch;
  // One local service plays both origins, so this mock makes them answer differently.
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    if (!String(address).includes('/sandbox/')) return asked(address, options);
    // 401 means that the token is refused; 404 means that only the file is missing.
    const status = String(address).startsWith(service.origins().international) ? 401 : 404;
    return new Response(JSON.stringify({ detail: 'No such file' }), { status });
  });
  pass(MINUTE);
  modules.reportMediaFailure();
  await probeEnds();
  spy.mockRestore();
  expect(origin()).toBe('mainland');
});

test('measures nothing in the background, and at once after the return to the app', async () => {
  await start();
  const asked = jest.spyOn(globalThis, 'fetch');
  modules.setAppPhase('background');
  // If the planned timer fires meanwhile, its callback starts no probe, because the app isn't
  // active.
  pass(30 * MINUTE);
  expect(asked).not.toHaveBeenCalled();
  modules.setAppPhase('active');
  expect(asked).toHaveBeenCalled();
  asked.mockRestore();
  await probeEnds();
});
