import { api } from '@/api/api';
import { pause } from '@/lib/pause';
import { currentInstallId, loadInstallId } from '@/platform/storage/installId';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { clientBuild } from '@/platform/system/clientVersion';
import { withTimeout } from '@/platform/system/nativeCalls';
import { latestReleaseInfo } from '../gate/releaseWatch';
import { encodeAsk, parseAsk, SWITCH_ASKED, type SwitchAsk, switchFailedEvent } from './switchAsk';
import { type SwitchReport, switchReportQuery } from './switchReportQuery';

/**
 * Set once a report was sent. A device that has never sent one sends a "backfill" even if no restart was asked
 * for.
 */
const HAS_REPORTED_KEY = 'duriv.update.switchBackfill';
/** Time after the start before a report is sent, so that the report doesn't slow down the first screens. */
const REPORT_AFTER_MS = 6000;
const LOG_PERIOD_MS = 24 * 60 * 60_000;
const LOG_TIMEOUT_MS = 5000;

type Outcome = Pick<SwitchReport, 'kind' | 'ask' | 'startedAt' | 'sameProcess' | 'error' | 'updaterState'>;

async function send(outcome: Outcome): Promise<void> {
  await loadInstallId().catch(() => {});
  const log = await withTimeout(bundleUpdater.log(LOG_PERIOD_MS), LOG_TIMEOUT_MS).catch(() => []);
  const release = latestReleaseInfo();
  await api.switchReport(
    switchReportQuery({
      ...outcome,
      installId: currentInstallId(),
      build: clientBuild,
      update: bundleUpdater.running.id ?? 'embedded',
      restartCount: bundleUpdater.state().restartCount,
      log,
      inProcessSwitch: release ? release.ota?.inProcessSwitch !== false : undefined,
    }),
  );
}

export async function reportSwitchFailed(
  ask: SwitchAsk,
  error: unknown,
  updaterState: string,
): Promise<void> {
  // A delayed restart may still happen; the next run then reports it.
  const storing = ask.late
    ? keyValueStorage.setItem(SWITCH_ASKED, encodeAsk(ask))
    : keyValueStorage.removeItem(SWITCH_ASKED);
  await storing.catch(() => {});
  const outcome = { ask, startedAt: Date.now(), sameProcess: true, error, updaterState };
  await send({ kind: 'failed', ...outcome }).catch(() => {});
}

export async function reportSwitchAtStart(startedAt: number): Promise<void> {
  if (!bundleUpdater.isEnabled) return;
  const sameProcess = bundleUpdater.state().restartCount > 0;
  await pause(REPORT_AFTER_MS);
  try {
    const ask = parseAsk(await keyValueStorage.getItem(SWITCH_ASKED));
    // Another switch was requested since this start: the next start reports it.
    if (ask && ask.at > startedAt) return;
    if (ask) {
      await keyValueStorage.removeItem(SWITCH_ASKED);
      await send({ kind: 'done', ask, startedAt, sameProcess });
    } else {
      if (await keyValueStorage.getItem(HAS_REPORTED_KEY)) return;
      await send({ kind: 'backfill', startedAt, sameProcess });
    }
    await keyValueStorage.setItem(HAS_REPORTED_KEY, '1');
  } catch {
    // A report isn't worth a second attempt.
  }
}

export function followSwitchReports(startedAt: number): () => void {
  void reportSwitchAtStart(startedAt);
  return switchFailedEvent.subscribe((ask, error, updaterState) => {
    void reportSwitchFailed(ask, error, updaterState);
  });
}
