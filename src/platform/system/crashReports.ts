import { config } from '@/config';
import { clientVersionHeaders } from '@/platform/system/clientVersion';

const reported = new WeakSet<object>();

/** A name, what stands between it and its value in addresses and in JSON, and the value. Each may be encoded. */
const NAMED =
  /((?:token|ticket|password|authorization)(?:["'\\]|%(?:25)*22)*\s*(?:[=:]|%(?:25)*3[AD])(?:["'\\\s]|%(?:25)*2[02])*)(?:Bearer(?:\s|%(?:25)*20)+)?(?:(?!%(?:25)*2[236])[^&#\s"'<>),;\\])+/gi;
const BEARER = /\bBearer(\s|%(?:25)*20)+[^\s"',;\\]+/gi;
/** Our own tokens are known by their first letters. */
const SIGNED = /\beyJ[\w-]+\.[\w.-]+/g;

/** Whoever reads a report must not be able to sign in with it. */
const withoutSecrets = (text: string) =>
  text.replace(NAMED, '$1[redacted]').replace(BEARER, 'Bearer [redacted]').replace(SIGNED, '[redacted]');

function described(error: unknown) {
  if (!(error instanceof Error)) return { name: typeof error, message: String(error) };
  return { name: error.name, message: error.message, stack: error.stack };
}

/** Reports an unexpected error, each error object once. Does nothing while no address for reports is set. */
export function captureException(error: unknown, tags: Readonly<Record<string, string>> = {}) {
  const address = config.crashReportAddress;
  if (!address) return;
  if (typeof error === 'object' && error !== null) {
    if (reported.has(error)) return;
    reported.add(error);
  }
  const report = { ...described(error), tags, at: new Date().toISOString(), client: clientVersionHeaders() };
  fetch(address, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(report, (_, value) => (typeof value === 'string' ? withoutSecrets(value) : value)),
  }).catch(() => {});
}
