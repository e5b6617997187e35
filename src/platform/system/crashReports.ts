/*
 * Posts errors as JSON to the configured address. `startCrashReports` sets that address and passes
 * `captureException` to `reportFaultsTo`; from then on, an error is compared with those already
 * reported, described, stripped of secrets and sent without waiting.
 */
import { config } from '@/config';
import { reportFaultsTo } from '@/lib/faults';
import { clientVersionHeaders } from '@/platform/system/clientVersion';

let address: string | null = null;
/**
 * Holds the errors weakly, so remembering them doesn't keep them in memory.
 */
const reported = new WeakSet<object>();

/**
 * The name and its separator are captured and put back: `?Token=abc&page=2` becomes
 * `?Token=[redacted]&page=2`.
 */
const NAMED_SECRETS =
  /((?:token|ticket|password|authorization)["']?\s*[=:]\s*["']?(?:Bearer\s+)?)[^&#\s"',;]+/gi;
const JSON_WEB_TOKENS = /\beyJ[\w.-]+/g;

const withoutSecrets = (text: string) =>
  text.replace(NAMED_SECRETS, '$1[redacted]').replace(JSON_WEB_TOKENS, '[redacted]');

function describeError(error: unknown) {
  if (!(error instanceof Error)) return { name: typeof error, message: String(error) };
  return { name: error.name, message: error.message, stack: error.stack };
}

/** Until this is called, nothing is reported. */
export function startCrashReports() {
  address = config.crashReportAddress;
  if (address) reportFaultsTo(captureException);
}

export function captureException(error: unknown, tags: Readonly<Record<string, string>> = {}) {
  if (!address) return;
  if (typeof error === 'object' && error !== null) {
    if (reported.has(error)) return;
    reported.add(error);
  }
  const report = {
    ...describeError(error),
    tags,
    at: new Date().toISOString(),
    client: clientVersionHeaders(),
  };
  // The replacer visits nested values too, so tags and the stack go through `withoutSecrets` like
  // the message. A failed request is swallowed, or it would become an unhandled rejection.
  fetch(address, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(report, (_, value) => (typeof value === 'string' ? withoutSecrets(value) : value)),
  }).catch(() => {});
}
