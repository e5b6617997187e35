/*
 * Compares whole query strings, so that a renamed, reordered or dropped field fails the test. The
 * first report leaves out the optional fields; the second adds a restart request, log entries, an
 * error and characters that must be replaced.
 */
import { type SwitchReport, switchReportQuery } from './switchReportQuery';

/**
 * The second report overrides some of these fields but keeps `startedAt`: 5000 - 4000.4 is 999.6,
 * which is sent as gap=1000.
 */
const FIRST: SwitchReport = {
  kind: 'backfill',
  startedAt: 5000,
  sameProcess: false,
  installId: null,
  build: '120',
  update: 'embedded',
  restartCount: 0,
  log: [],
};
const entry = (message: string, timestamp: number, level = 'info') => ({ message, timestamp, level });

// Of the eight relaunch entries, stamped 2 to 9 and out of order, the newest six remain, oldest
// first.
test('switchReportQuery writes short values that need no escaping', () => {
  expect(switchReportQuery(FIRST)).toBe('diag=sw1&k=backfill&b=120&to=embedded&same=0&rc=0&er=0&pu=0');
  expect(
    switchReportQuery({
      ...FIRST,
      kind: 'failed',
      sameProcess: true,
      installId: ' a/b c&d=e',
      ask: {
        at: 4000.4,
        door: 'return',
        from: 'embedded',
        quiesceMs: 80,
        lagMs: 3,
        idle: true,
        late: true,
        accepted: false,
      },
      log: [
        ...[9, 2, 3, 4, 5, 6, 7, 8].map((at) => entry('timer-relaunch', at)),
        entry('No route to “host”', 11, 'error'),
      ],
      error: new Error('update_handoff_timeout'),
      updaterState: 'c0d0s0r1',
      inProcessSwitch: true,
    }),
  ).toBe(
    'diag=sw1&k=failed&i=a_b_c_d_&b=120&to=embedded&same=1&rc=0&door=return&at=4000&gap=1000&from=embedded&q=80' +
      '&lag=3&idle=1&late=1&acc=0&rl=4-0_5-0_6-0_7-0_8-0_9-0&er=1&ea=11&em=No_route_to_host' +
      '&e=update_handoff_timeout&ns=c0d0s0r1&pu=0&ips=1',
  );
});
