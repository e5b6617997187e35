import { createEvent } from '@/lib/event';
import { isRecord } from '@/lib/isRecord';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

/**
 * How many units of an amount make one credit. The server names the unit with its answers; only this folder
 * converts amounts, and `formatCredits` writes them.
 */
export type CreditUnit = 1 | 1000;

/** The unit of amounts that don't name one. */
export const LEGACY_CREDIT_UNIT: CreditUnit = 1000;
export const CREDIT_UNIT_HEADER = 'X-QEL-Credit-Unit';
export const CREDIT_UNIT_KEY = 'duriv.creditUnit';

let current: CreditUnit = LEGACY_CREDIT_UNIT;
/** The stored value, if known. */
let stored: CreditUnit | null = null;
let heardFromServer = false;
const changed = createEvent<[unit: CreditUnit]>();

export const creditUnit = () => current;
export const onCreditUnitChange = changed.subscribe;

export function parseCreditUnit(value: unknown): CreditUnit | undefined {
  if (typeof value !== 'string' && typeof value !== 'number') return undefined;
  const unit = Number(value);
  return unit === 1 || unit === 1000 ? unit : undefined;
}

/** Called with every answer from the server. Mostly the unit hasn't changed. */
export function noteCreditUnit(value: unknown) {
  const unit = parseCreditUnit(value);
  if (unit === undefined) return;
  heardFromServer = true;
  if (stored !== unit) {
    stored = unit;
    keyValueStorage.setItem(CREDIT_UNIT_KEY, String(unit)).catch(() => {
      // Saving failed: the next answer from the server tries again.
      stored = null;
    });
  }
  if (current !== unit) {
    current = unit;
    changed.emit(unit);
  }
}

/** `headers`: a `Headers` object or a plain record. */
export function noteCreditUnitFrom(headers: unknown) {
  if (headers instanceof Headers) noteCreditUnit(headers.get(CREDIT_UNIT_HEADER));
  else if (isRecord(headers)) {
    noteCreditUnit(headers[CREDIT_UNIT_HEADER.toLowerCase()] ?? headers[CREDIT_UNIT_HEADER]);
  }
}

let load: Promise<void> | undefined;

/** Restores the last known unit, which counts until the server sends one. */
export function loadCreditUnit(): Promise<void> {
  load ??= keyValueStorage.getItem(CREDIT_UNIT_KEY).then(
    (text) => {
      const unit = parseCreditUnit(text);
      if (unit === undefined) return;
      stored ??= unit;
      if (!heardFromServer) current = unit;
    },
    () => {},
  );
  return load;
}
void loadCreditUnit();
