import { createEvent } from '@/lib/event';
import { isRecord } from '@/lib/isRecord';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

/**
 * Amounts from the server, divided by this number, are credits. The server sends the number with its
 * responses, and only this folder converts amounts.
 */
export type CreditUnit = 1 | 1000;

/** Unit of amounts whose record names none. */
export const LEGACY_CREDIT_UNIT: CreditUnit = 1000;
export const CREDIT_UNIT_HEADER = 'X-QEL-Credit-Unit';
export const CREDIT_UNIT_KEY = 'duriv.creditUnit';

let current: CreditUnit = LEGACY_CREDIT_UNIT;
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

export function noteCreditUnit(value: unknown) {
  const unit = parseCreditUnit(value);
  if (unit === undefined) return;
  heardFromServer = true;
  if (stored !== unit) {
    stored = unit;
    keyValueStorage.setItem(CREDIT_UNIT_KEY, String(unit)).catch(() => {
      // Saving failed, so the next response tries again.
      stored = null;
    });
  }
  if (current !== unit) {
    current = unit;
    changed.emit(unit);
  }
}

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
