/*
 * Runs the report modules against a test service and reads back the queries that it received. Each
 * simulated run restarts the app and loads the modules again, so what one run tells the next has
 * to pass through storage.
 */
import { liveService } from '@test/liveService';
import { quickTime } from '@test/quickTime';
import { restartApp } from '@test/restartApp';
import type { SwitchAsk } from './switchAsk';

const service = liveService();
const time = quickTime();

function loadModules() {
  return {
    ...(require('./switchReports') as typeof import('./switchReports')),
    ...(require('./switchAsk') as typeof import('./switchAsk')),
  };
}
type Report = Record<string, string>;
const sentReports = async (): Promise<Report[]> => {
  const answer = await fetch(`${service.origins().international}/dev/switch-reports`);
  const queries: string[] = await answer.json();
  return queries.map((query) => Object.fromEntries(new URLSearchParams(query)));
};

const ask: SwitchAsk = { at: 1000, door: 'return', from: null, quiesceMs: 1, lagMs: 1, idle: true };

async function startRun(startedAt: number) {
  restartApp();
  const app = loadModules();
  let isOver = false;
  app.reportSwitchAtStart(startedAt).then(() => {
    isOver = true;
  });
  // The promise also resolves when there was nothing to send, so a run without a report ends here
  // too.
  await time.until(() => isOver, 500);
  return app;
}

test('each switch is reported once by the next run', async () => {
  await startRun(500);
  // Sends nothing, because the first run has stored that a report was sent.
  await startRun(600);
  expect(await sentReports()).toMatchObject([{ k: 'backfill' }]);

  const app = await startRun(700);
  await app.noteSwitchAsked(ask);
  // This run stored the `SwitchAsk` itself, so the next run reports it.
  await startRun(900);
  // The run at 900 left the request in storage, as 1000 is later than 900. This run removes and
  // reports it, with a gap of 1500 - 1000 = 500, so the run at 1600 finds nothing.
  await startRun(1500);
  await startRun(1600);
  expect((await sentReports()).slice(1)).toMatchObject([{ k: 'done', door: 'return', gap: '500' }]);
});

test('a failed switch is reported at once, and again if it still happens', async () => {
  await service.reset();
  // No backfill is expected below, so the mark of an earlier report must still be in storage here.
  const app = await startRun(500);
  await app.noteSwitchAsked(ask);
  // Without `late`, this removes the stored request, and the run at 2000 has nothing to report.
  await app.reportSwitchFailed(ask, new Error('busy'), 'c0d0s0r0');
  await startRun(2000);
  // With `late`, the request is stored again, so the run at 3000 still sends "done".
  await app.reportSwitchFailed({ ...ask, late: true, accepted: true }, new Error('late'), 'c0d0s0r1');
  await startRun(3000);
  expect(await sentReports()).toMatchObject([
    { k: 'failed', e: 'busy' },
    { k: 'failed', e: 'late', late: '1', acc: '1' },
    { k: 'done', late: '1', same: '0' },
  ]);
});
