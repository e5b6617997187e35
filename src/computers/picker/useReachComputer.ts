/*
 * Tracks a single attempt to reach a computer and turns its end into a device, a translated note
 * or null. `reach` aborts what was under way, stores its own controller in a ref and waits for the
 * list and the connection. Comparing that controller afterwards tells whether the result still
 * counts.
 */
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { ApiError, TIMED_OUT } from '@/api/request/apiError';
import { userErrorMessage } from '@/i18n/errorWording';
import { type TextKey, t } from '@/i18n/translation';

const LIST_MS = 10_000;

/**
 * Marks failures whose wording is already known, so that `noteOf` needn't derive it from a general
 * error.
 */
class Unreachable extends Error {
  constructor(readonly note: TextKey) {
    super(note);
  }
}

async function reachComputer(deviceId: string, signal: AbortSignal): Promise<LocalDevice> {
  const { devices } = await api.listLocalDevices(false, { signal, timeoutMs: LIST_MS });
  const device = devices?.find(({ device_id }) => device_id === deviceId);
  if (!device) throw new Unreachable('chat.localDeviceUnavailable');
  // An answer without `ok` is a failure, too, even though the request itself went through; its
  // `code` decides between the timeout text and the unavailable text.
  const { ok, code } = await api.connectLocalDevice(deviceId, { signal });
  if (ok) return device;
  throw new Unreachable(
    code === 'LOCAL_RELAY_TIMEOUT' ? 'chat.localDeviceTimeout' : 'chat.localDeviceUnavailable',
  );
}

/**
 * A request that timed out gets the same text as a relay timeout; other errors get the general
 * wording.
 */
function noteOf(failure: unknown): string {
  if (failure instanceof Unreachable) return t(failure.note);
  const isLate = failure instanceof ApiError && failure.code === TIMED_OUT;
  return isLate ? t('chat.localDeviceTimeout') : userErrorMessage(failure);
}

/** Connects to a computer before it is chosen, one at a time. Closing the picker cancels the connection. */
export function useReachComputer(isOpen: boolean) {
  const [reaching, setReaching] = useState<string | null>(null);
  const underWay = useRef<AbortController>(undefined);

  function cancel() {
    underWay.current?.abort();
    underWay.current = undefined;
    setReaching(null);
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: only closing the picker cancels the connection
  useEffect(() => (isOpen ? cancel : undefined), [isOpen]);

  /** Resolves to the connected computer, or to the reason why it can't be reached; null if cancelled. */
  async function reach(deviceId: string): Promise<{ device: LocalDevice } | { note: string } | null> {
    // Aborts an earlier attempt, whose own `reach` call then resolves to null.
    cancel();
    const mine = new AbortController();
    underWay.current = mine;
    setReaching(deviceId);
    const outcome = await reachComputer(deviceId, mine.signal).then(
      (device) => ({ device }),
      (failure: unknown) => ({ note: noteOf(failure) }),
    );
    // If A was being reached and B was started, A's controller is no longer in the ref. A returns
    // here and leaves B's `reaching` untouched.
    if (underWay.current !== mine) return null;
    underWay.current = undefined;
    setReaching(null);
    return outcome;
  }
  return { reaching, reach, cancel };
}
