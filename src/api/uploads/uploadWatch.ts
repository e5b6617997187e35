/** A background transfer that hasn't sent anything after this time is given up. */
export const FIRST_BYTE_MS = 15_000;
/** A transfer is given up when nothing has moved for this long. */
export const STALL_MS = 45_000;
export const BACKGROUND_PAUSE_MS = 600_000;
/** Larger files are sent as background transfers. */
export const DAEMON_MIN_BYTES = 20_971_520;

const TICK_MS = 5000;
/** A longer gap between two ticks means that the device was asleep, when nothing can be sent. */
const SUSPENDED_MS = 15_000;

/**
 * Android sends foreground and background transfers alike. The watchdog gives up sooner on a background
 * transfer that doesn't start, and then repeats it.
 */
export type TransferSession = 'foreground' | 'background';
export type Progress = (sent: number, total: number) => void;
type TransferAttempt<T> = (signal: AbortSignal, onProgress: Progress, session: TransferSession) => Promise<T>;

export class UploadGivenUpError extends Error {
  override name = 'UploadGivenUpError';
  constructor(session: TransferSession, sentAny: boolean) {
    super(`upload ${sentAny ? 'stalled' : 'never started'} (${session})`);
  }
}

let backgroundPausedUntil = 0;

export const backgroundUploadsPaused = (now = Date.now()) => now < backgroundPausedUntil;

export const sessionForChatFile = (file: {
  original?: boolean;
  isVideo?: boolean;
  size?: number | null;
}): TransferSession =>
  file.original || file.isVideo || (file.size ?? 0) > DAEMON_MIN_BYTES ? 'background' : 'foreground';

type Outcome<T> = { ok: true; value: T } | { ok: false; error: unknown; hasStarted: boolean };

/**
 * Runs a transfer and aborts it when no more data moves. If a background transfer never starts, it is
 * repeated in the foreground, and so are all uploads of the next 10 minutes.
 */
export async function sendWithSessionFallback<T>(
  requested: TransferSession,
  attempt: TransferAttempt<T>,
  isActive: () => boolean,
): Promise<T> {
  const session = requested === 'background' && !backgroundUploadsPaused() ? 'background' : 'foreground';
  let outcome = await transferWithWatchdog(session, attempt, isActive);
  if (!outcome.ok && session === 'background' && !outcome.hasStarted && isActive()) {
    backgroundPausedUntil = Date.now() + BACKGROUND_PAUSE_MS;
    outcome = await transferWithWatchdog('foreground', attempt, isActive);
  }
  if (!outcome.ok) throw outcome.error;
  return outcome.value;
}

async function transferWithWatchdog<T>(
  session: TransferSession,
  attempt: TransferAttempt<T>,
  isActive: () => boolean,
): Promise<Outcome<T>> {
  const abortController = new AbortController();
  let hasStarted = false;
  let isComplete = false;
  let lastProgressAt = Date.now();
  let lastTickAt = lastProgressAt;
  let ticker: ReturnType<typeof setInterval> | undefined;

  const noteProgress: Progress = (sent, total) => {
    lastProgressAt = Date.now();
    hasStarted ||= sent > 0;
    isComplete ||= total > 0 && sent >= total;
  };
  const gaveUp = new Promise<never>((_, reject) => {
    ticker = setInterval(() => {
      const now = Date.now();
      if (now - lastTickAt > SUSPENDED_MS || !isActive()) lastProgressAt = now;
      lastTickAt = now;
      const maxSilenceMs = hasStarted || session === 'foreground' ? STALL_MS : FIRST_BYTE_MS;
      if (isComplete || now - lastProgressAt <= maxSilenceMs) return;
      reject(new UploadGivenUpError(session, hasStarted));
      abortController.abort();
    }, TICK_MS);
  });

  try {
    const transfer = attempt(abortController.signal, noteProgress, session);
    return { ok: true, value: await Promise.race([transfer, gaveUp]) };
  } catch (error) {
    return { ok: false, error, hasStarted };
  } finally {
    clearInterval(ticker);
  }
}
