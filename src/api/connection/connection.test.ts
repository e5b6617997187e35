/**
 * Runs the connection modules on fake timers, with a mocked `fetch` in the role of the server.
 * `serverUp` decides whether a check succeeds, and `checks` collects when each one was sent, in
 * milliseconds after the setup. Every test gets freshly loaded modules.
 */
let modules: ReturnType<typeof load>;
let serverUp = true;
let checks: number[] = [];
let startedAt = 0;

/**
 * Status, timers and counters live in module variables, so the registry is reset before each test.
 * The platform fakes are loaded after the same reset, to share instances with the modules that use
 * them.
 */
function load() {
  jest.resetModules();
  return {
    ...(require('./connectionStatus') as typeof import('./connectionStatus')),
    ...(require('./reconnects') as typeof import('./reconnects')),
    ...(require('./networkTracking') as typeof import('./networkTracking')),
    ...(require('@test/platform/system/appState') as typeof import('@test/platform/system/appState')),
    ...(require('@test/platform/network/network') as typeof import('@test/platform/network/network')),
    ...(require('@tanstack/react-query') as typeof import('@tanstack/react-query')),
  };
}

/**
 * The async variant also lets promises settle between timers, which the checks depend on.
 */
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const status = () => modules.connectionStatus();

beforeEach(async () => {
  jest.useFakeTimers();
  serverUp = true;
  checks = [];
  jest.spyOn(globalThis, 'fetch').mockImplementation(async () => {
    checks.push(Date.now() - startedAt);
    if (!serverUp) throw new Error('Connection refused');
    return new Response('{}');
  });
  modules = load();
  modules.configureNetInfo();
  modules.configureQueryFocus();
  // Gets past the 10 seconds of settling after the start; otherwise the first check would come
  // after 2500 ms instead of 1000.
  await pass(20_000);
  startedAt = Date.now();
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

// The second failure finds a check already scheduled and adds none.
test('after a failed request the server is checked, and the status stays online', async () => {
  modules.noteRequestFailure();
  modules.noteRequestFailure();
  await pass(60_000);
  expect(checks).toEqual([1000]);
  expect(status()).toBe('online');
});

test('"connecting" from the second failed check until the server answers', async () => {
  const reconnected = jest.fn();
  modules.subscribeNetworkReconnect(reconnected);
  serverUp = false;
  modules.noteRequestFailure();
  await pass(1000);
  expect(status()).toBe('online');
  await pass(1500);
  expect(status()).toBe('connecting');
  await pass(60_000);
  // The gaps grow from 1.5 to 15 seconds and then stay: 1000 + 1500 = 2500, + 3000 = 5500, and so
  // on.
  expect(checks).toEqual([1000, 2500, 5500, 10_500, 18_500, 30_500, 45_500, 60_500]);

  serverUp = true;
  // 62,500 ms have passed and the next check is due at 75,500.
  await pass(13_000);
  expect(status()).toBe('restored');
  expect(reconnected).toHaveBeenCalledTimes(1);
  await pass(1800);
  expect(status()).toBe('online');
});

test('any answer of the server ends the checks', async () => {
  serverUp = false;
  modules.noteRequestFailure();
  await pass(2500);
  modules.noteRequestSuccess();
  expect(status()).toBe('restored');
  await pass(60_000);
  expect(checks).toHaveLength(2);
});

test('an answer means online, even if the device reports no network', async () => {
  modules.setNetwork({ connected: false, type: 'none' });
  await pass(1500);
  expect(status()).toBe('offline');
  modules.noteRequestSuccess();
  await pass(60_000);
  expect(status()).toBe('online');
});

test('"offline" only if the network stays away', async () => {
  const { onlineManager, setNetwork } = modules;
  const reconnected = jest.fn();
  modules.subscribeNetworkReconnect(reconnected);
  const lost = { connected: false, reachable: false, type: 'none' };
  const found = { connected: true, reachable: true, type: 'wifi' };
  onlineManager.subscribe(() => {});

  setNetwork(lost);
  // Just short of the 1500 ms after which "offline" is confirmed, so the status never changes.
  await pass(1400);
  setNetwork(found);
  await pass(1000);
  expect(status()).toBe('online');

  setNetwork(lost);
  await pass(1500);
  expect([status(), modules.isDefinitelyOffline(), onlineManager.isOnline()]).toEqual([
    'offline',
    true,
    false,
  ]);
  modules.noteRequestFailure();
  await pass(60_000);
  expect([status(), checks]).toEqual(['offline', []]);

  setNetwork(found);
  expect([status(), modules.isDefinitelyOffline(), onlineManager.isOnline()]).toEqual([
    'connecting',
    false,
    true,
  ]);
  await pass(0);
  expect(status()).toBe('restored');
  // One notice for each return of the network. The successful check also reports a reconnect, but
  // within 3 seconds of the second notice, so it is swallowed.
  expect(reconnected).toHaveBeenCalledTimes(2);
});

// The confirmation is dropped in the background and started anew on return.
test('a network lost in the background shows after the return to the app', async () => {
  modules.setAppPhase('background');
  modules.setNetwork({ connected: false, type: 'none' });
  await pass(60_000);
  expect(status()).toBe('online');
  modules.setAppPhase('active');
  await pass(1500);
  expect(status()).toBe('offline');
});

test('failures right after a return to the app or a change of network are not reported', async () => {
  expect(modules.networkErrorIsNoise()).toBe(false);
  modules.setAppPhase('background');
  modules.noteRequestFailure();
  expect(modules.networkErrorIsNoise()).toBe(true);
  modules.setAppPhase('active');
  await pass(9999);
  expect(modules.networkErrorIsNoise()).toBe(true);
  await pass(1);
  expect(modules.networkErrorIsNoise()).toBe(false);

  modules.setNetwork({ type: 'cellular' });
  modules.noteRequestFailure();
  await pass(20_000);
  // 10,000 ms until settling ended, plus the longer delay of 2500 ms after a change of network.
  expect(checks).toEqual([12_500]);
});
