const RECENT_PRESS_MS = 4000;
const RETRY_LENGTH = 120;
const ERROR_LENGTH = 160;

/**
 * In this order: the recording was requested, the permission checked ("perm"), the audio mode switched, the
 * recorder started ("native"), the socket opened ("ws") and the first sound received ("pcm").
 */
type Step = 'begin' | 'perm' | 'mode' | 'native' | 'ws' | 'pcm';

/** Durations of the steps of one recording. Sent to the speech service once, to find slow phones. */
export type TakeReport = {
  mark(step: Step): void;
  /** The error message of a step, or 1 if the recording had to be restarted. */
  note(name: 'mode' | 'native' | 'restart', value: string | number): void;
  noteText(name: 'mode'): string;
  message(): string;
};

let pressedAt = 0;

export const notePress = () => {
  pressedAt = Date.now();
};

export const errorNote = (error: unknown): string =>
  ((error instanceof Error ? error.message : String(error ?? '')) || 'unknown')
    .replace(/\s+/g, ' ')
    .slice(0, ERROR_LENGTH);

export function openTakeReport({ tapAt, retryOf }: { tapAt?: number; retryOf?: string }): TakeReport {
  const now = Date.now();
  const tap = tapAt ?? (now - pressedAt < RECENT_PRESS_MS ? pressedAt : now);
  const start = Math.min(tap, now);
  const ms: Partial<Record<Step, number>> = start < now ? { begin: now - start } : {};
  const notes: Record<string, string | number> = retryOf ? { retry: retryOf.slice(0, RETRY_LENGTH) } : {};
  return {
    mark(step) {
      ms[step] ??= Date.now() - start;
    },
    note(name, value) {
      notes[name] = value;
    },
    noteText: (name) => String(notes[name] ?? ''),
    message: () => JSON.stringify({ type: 'diag', os: 'android', ms, ...notes }),
  };
}
