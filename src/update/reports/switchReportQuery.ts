import type { UpdaterLogEntry } from '@/platform/system/bundleUpdater';
import type { SwitchAsk } from './switchAsk';

export type SwitchReport = {
  /** "backfill": the first report of a device, which tells of no restart. */
  kind: 'done' | 'failed' | 'backfill';
  ask?: SwitchAsk;
  /** When this run began, or when the restart failed. */
  startedAt: number;
  /** True if the scripts restarted without ending the app's process. */
  sameProcess: boolean;
  error?: unknown;
  updaterState?: string;
  installId: string | null;
  build: string;
  update: string | null;
  restartCount: number;
  log: readonly UpdaterLogEntry[];
  /** Whether the server lets running apps restart into a new version, if it has said so. */
  inProcessSwitch?: boolean;
};

/** Replaces all characters that a URL would have to escape. */
export const plain = (value: unknown, length: number): string =>
  String(value ?? '')
    .replace(/[^A-Za-z0-9.-]+/g, '_')
    .replace(/^_+|_+$/g, '')
    .slice(0, length);

export function whole(value: unknown): number {
  const number = Number(value);
  return Number.isFinite(number) && number > 0 ? Math.round(number) : 0;
}

/**
 * Timestamps of the newest log entries with this message. The "-0" stands for a duration, which the device
 * doesn't report.
 */
export const timers = (log: readonly UpdaterLogEntry[], message: string, maxCount: number): string =>
  log
    .filter((entry) => entry.message === message && Number.isFinite(entry.timestamp))
    .sort((a, b) => a.timestamp - b.timestamp)
    .slice(-maxCount)
    .map(({ timestamp }) => `${whole(timestamp)}-0`)
    .join('_');

const bit = (on: boolean) => (on ? 1 : 0);
const optionalBit = (on: boolean | undefined) => (on === undefined ? '' : bit(on));

const aboutAsk = (
  { at, door, from, quiesceMs, lagMs, idle, late, accepted }: SwitchAsk,
  startedAt: number,
) => ({
  door,
  at: whole(at),
  gap: whole(startedAt - at),
  from: plain(from, 8),
  q: whole(quiesceMs),
  lag: whole(lagMs),
  idle: bit(idle),
  late: late ? 1 : '',
  acc: optionalBit(accepted),
});

function aboutLog(log: readonly UpdaterLogEntry[]) {
  const errors = log.filter(({ level }) => level === 'error' || level === 'fatal');
  const last = errors.at(-1);
  return {
    rl: timers(log, 'timer-relaunch', 6),
    st: timers(log, 'timer-startup', 2),
    er: errors.length,
    ea: last ? whole(last.timestamp) : '',
    em: plain(last?.message, 60),
  };
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : error);

/** The report is part of an address, so its fields have short names. */
export function switchReportQuery(report: SwitchReport): string {
  const values: Readonly<Record<string, string | number>> = {
    diag: 'sw1',
    k: report.kind,
    i: plain(report.installId, 8),
    b: plain(report.build, 8),
    to: plain(report.update, 8),
    same: bit(report.sameProcess),
    rc: whole(report.restartCount),
    ...(report.ask && aboutAsk(report.ask, report.startedAt)),
    ...aboutLog(report.log),
    e: plain(messageOf(report.error), 60),
    ns: plain(report.updaterState, 12),
    // The server still expects this field, for a page that no longer exists.
    pu: 0,
    ips: optionalBit(report.inProcessSwitch),
  };
  return Object.entries(values)
    .filter(([, value]) => value !== '')
    .map(([name, value]) => `${name}=${value}`)
    .join('&');
}
